#pragma once

#include "assets/PatchManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "net/SessionService.h"
#include "net/StartupServices.h"

class TextAsset;

/// Patch scene between sign-in and lobby: updates the game's data, loads tables and windows, and signs in to the control
/// server. Can show a mini-game during the download.
class Patch : public Component
{
public:
    Ref<PatchManager> m_PatchManager;
    Service m_Service;
    bool m_SkipCheckDownSize = false; // the download needs no consent, or has it
    double m_PatchSize = 0;           // MiB

    Ref<GameObject> goLoading, goMatch, goReqDown;
    Ref<ProgressBar> sliderLoading, sliderDownload;
    Ref<Label> labelLoading, labelLoadingMessage, labelDownload, labelReqDownMessage;
    Ref<Button> btnDownload, btnExit, btnEnter;

    void OnClickDownload();
    void OnClickExit();
    void OnClickEnter();

    void SetMessageLoading(const std::string& text, float progress);
    void SetMessageDownLoad(float progress);
    void SetActiveDownload();
    void SetActiveReqDownload();
    void SetReqDownlaod();
    void DownLoadCompleteInGame();

    /// Returns the SHA-256 hash of a file, as 64 lowercase hexadecimal digits.
    static std::string Sha256(const std::string& path);
    /// Downloads the game tables, checks their hash, and unpacks them. `completedListener` receives whether this has succeeded,
    /// and an error message if not.
    Task RequestDataBaseFile(std::string url, std::string inputFilePath, std::string outputFilePath,
                             Callback<void(float)> progressListener,
                             Callback<void(bool, const std::string&)> completedListener);
    /// Shows the intro banners, if there are any, then signs in.
    void CheckBanner();

    LAYOUT_FIELDS(goLoading, goMatch, goReqDown, sliderLoading, sliderDownload, labelLoading, labelLoadingMessage,
                  labelDownload, labelReqDownMessage, btnDownload, btnExit, btnEnter)
    LAYOUT_HANDLERS(On(btnDownload, OnClickDownload), On(btnExit, OnClickExit), On(btnEnter, OnClickEnter))

protected:
    void started() override;
    void updated() override;

private:
    void OnPatch(PatchManager::State state, int32_t errorCode, float progress, float totalProgress);
    void CheckDownSize();
    Task OfferMatchGame();
    void AskForUpdate();

    void Complete();
    void Continue();
    void AddTexts(const Held<TextAsset>& texts);
    Task PrepareTables();
    void ShowPreparing(float progress);
    void LoadTables();
    void OnTablesLoaded();
    void RestartAfterUpdateOr(Action goOn);

    void CheckVersion();
    void OnCheckVersion(ReturnCode result, const Json& reply);
    void RequestServiceStep();
    void SignIn();
    void OnSignIn(ReturnCode result, const Json& reply);
    void EnterLobby();

    int m_TextsToLoad = 0;
};
