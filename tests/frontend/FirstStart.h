#pragma once

#include "../server/LocalService.h"
#include "assets/ContentPack.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/Localization.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "Pilot.h"

#include <fstream>
#include <gtest/gtest.h>

/// Fixture with a client that has not downloaded any data yet, and with a local game service. A frame lasts 0.1 s.
class FirstStart : public testing::Test
{
protected:
    /// HTTP transport to the local service, with fault injection.
    struct Network : HttpTransport
    {
        server::LocalService& service;
        std::string broken;             // URL part of requests that get half a reply
        std::vector<std::string> asked; // requested paths
        std::vector<std::unique_ptr<HttpExchange>> unanswered;
        explicit Network(server::LocalService& s) : service(s) {}

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            const std::string& url = exchange->request().url;
            const std::string path = url.substr(url.find('/', url.find("//") + 2));
            asked.push_back(path);
            server::WebReply reply = service.answer(server::toWebRequest(exchange->request()));
            if (reply.status == 0) return unanswered.push_back(std::move(exchange));
            if (broken.empty() || path.find(broken) == path.npos) {
                if (exchange->gameWaits()) return exchange->answer(reply.status, reply.headers, reply.content());
                return service.afterLag([exchange = std::shared_ptr(std::move(exchange)), reply = std::move(reply)] {
                    exchange->answer(reply.status, reply.headers, reply.content());
                });
            }
            exchange->begin(reply.status, {{"Content-Length", std::to_string(reply.content().size())}});
            exchange->receive(reply.content().substr(0, reply.content().size() / 2));
        }
        bool wasAskedFor(const std::string& path) const
        {
            return std::ranges::any_of(asked, [&](auto& it) { return it.find(path) != it.npos; });
        }
    };

    TemporaryFolder data;
    LocalService service;
    std::shared_ptr<Network> network = std::make_shared<Network>(service);

    FirstStart()
    {
        Time::setFrameStep(0.1);
        App::setDataPath(data.path);
        Localization::load(App::contentPath() / "texts");
        Http::setTransport(network);
    }

    static std::string after(double seconds)
    {
        for (int frames = static_cast<int>(std::lround(seconds * 10)); frames > 0; --frames) Frame::run();
        return shows();
    }
    /// Returns the text of the system dialog, or the name of the scene.
    static std::string shows()
    {
        return Pilot::find("PhoneDialog") ? Pilot::text("PhoneDialog.labelMessage") : Scenes::active()->name;
    }
    static std::string press(const std::string& name)
    {
        Pilot::press(name);
        return after(1);
    }
};
