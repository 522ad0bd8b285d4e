#pragma once

// Reflection for serialization: a plain class lists its fields once; packets, JSON, BSON, table columns, debug texts and
// layouts visit this list.
//
//     struct _SKILL_DATA
//     {
//         int32_t nSkillID = 0;
//         int32_t nClass = 0;
//
//         FIELDS(nSkillID, (nClass, "class"))      // nClass is serialized as "class"
//     };
//
//     forEachField(skill, [](const char* name, auto& value) { … });
//     forEachFieldType<_SKILL_DATA>([]<class T>(const char* name) { … });      // also at compile time
//
// Fields of base classes come first.

#include <cstddef>
#include <type_traits>

// ---- For each argument ------------------------------------------------------------------------------------

#define FIELDS_PARENS ()
#define FIELDS_EXPAND(...) FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(__VA_ARGS__))))
#define FIELDS_EXPAND2(...) FIELDS_EXPAND1(FIELDS_EXPAND1(FIELDS_EXPAND1(FIELDS_EXPAND1(__VA_ARGS__))))
#define FIELDS_EXPAND1(...) __VA_ARGS__

/// Expands to macro(a) macro(b) … for up to 352 arguments. Each round of expansion handles 16 arguments, not one, because the
/// preprocessor rescans all output after each round.
#define FOR_EACH(macro, ...) __VA_OPT__(FIELDS_EXPAND(FIELDS_NEXT(macro, __VA_ARGS__)))
#define FIELDS_NEXT(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT2(macro, __VA_ARGS__))
#define FIELDS_NEXT2(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT3(macro, __VA_ARGS__))
#define FIELDS_NEXT3(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT4(macro, __VA_ARGS__))
#define FIELDS_NEXT4(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT5(macro, __VA_ARGS__))
#define FIELDS_NEXT5(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT6(macro, __VA_ARGS__))
#define FIELDS_NEXT6(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT7(macro, __VA_ARGS__))
#define FIELDS_NEXT7(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT8(macro, __VA_ARGS__))
#define FIELDS_NEXT8(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT9(macro, __VA_ARGS__))
#define FIELDS_NEXT9(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT10(macro, __VA_ARGS__))
#define FIELDS_NEXT10(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT11(macro, __VA_ARGS__))
#define FIELDS_NEXT11(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT12(macro, __VA_ARGS__))
#define FIELDS_NEXT12(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT13(macro, __VA_ARGS__))
#define FIELDS_NEXT13(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT14(macro, __VA_ARGS__))
#define FIELDS_NEXT14(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT15(macro, __VA_ARGS__))
#define FIELDS_NEXT15(macro, first, ...) macro(first) __VA_OPT__(FIELDS_NEXT16(macro, __VA_ARGS__))
#define FIELDS_NEXT16(macro, first, ...) macro(first) __VA_OPT__(FIELDS_AGAIN FIELDS_PARENS(macro, __VA_ARGS__))
#define FIELDS_AGAIN() FIELDS_NEXT

/// Expands to macro(extra, a) macro(extra, b) … for up to 14 arguments. Unlike FOR_EACH, also works inside a macro that
/// FOR_EACH calls.
#define FOR_EACH_INNER(macro, extra, ...) __VA_OPT__(FIELDS_INNER_EXPAND(FIELDS_INNER_NEXT(macro, extra, __VA_ARGS__)))
#define FIELDS_INNER_EXPAND(...) FIELDS_INNER_EXPAND2(FIELDS_INNER_EXPAND2(FIELDS_INNER_EXPAND2(__VA_ARGS__)))
#define FIELDS_INNER_EXPAND2(...) FIELDS_INNER_EXPAND1(FIELDS_INNER_EXPAND1(FIELDS_INNER_EXPAND1(__VA_ARGS__)))
#define FIELDS_INNER_EXPAND1(...) __VA_ARGS__
#define FIELDS_INNER_NEXT(macro, extra, first, ...)                                                                    \
    macro(extra, first) __VA_OPT__(FIELDS_INNER_AGAIN FIELDS_PARENS(macro, extra, __VA_ARGS__))
#define FIELDS_INNER_AGAIN() FIELDS_INNER_NEXT

// ---- One field: name, or (name, "outside name") -----------------------------------------------------------

#define FIELDS_PROBE(...) ~, 1
#define FIELDS_SECOND(...) FIELDS_SECOND_(__VA_ARGS__, 0, )
#define FIELDS_SECOND_(first, second, ...) second
#define FIELDS_JOIN(a, b) FIELDS_JOIN_(a, b)
#define FIELDS_JOIN_(a, b) a##b

#define FIELDS_VISIT(field) FIELDS_JOIN(FIELDS_VISIT_, FIELDS_SECOND(FIELDS_PROBE field))(field)
#define FIELDS_VISIT_0(field) visit(#field, &Self::field);
#define FIELDS_VISIT_1(field) FIELDS_VISIT_RENAMED field
#define FIELDS_VISIT_RENAMED(field, name) visit(name, &Self::field);

#define FIELDS(...)                                                                                                    \
    void fieldsDeclaredHere() const {}                                                                                 \
    template <class Self, class Visit> static constexpr void visitFields([[maybe_unused]] Visit&& visit)               \
    {                                                                                                                  \
        FOR_EACH(FIELDS_VISIT, __VA_ARGS__)                                                                            \
    }

// ---- Visiting ---------------------------------------------------------------------------------------------

/// A class with a field list, of its own or of a base class.
template <class T>
concept WithFields = requires { &T::fieldsDeclaredHere; };

namespace fields_detail
{
template <class T> struct Owner;
template <class T> struct Owner<void (T::*)() const>
{
    using type = T;
};

template <class...> struct Types
{
};

/// Policy for visitAll(): visits the lists that FIELDS declares.
struct FieldList
{
    template <class T> static constexpr bool declared = WithFields<T>;
    template <class T> using Declared = typename Owner<decltype(&T::fieldsDeclaredHere)>::type;
    template <class T, class Visit> static constexpr void visit(Visit& visit) { T::template visitFields<T>(visit); }
};

template <class List, class T, class Visit> constexpr void visitAll(Visit& visit);

template <class List, class Visit, class... Base> constexpr void visitBases(Types<Base...>, Visit& visit)
{
    (visitAll<List, Base>(visit), ...);
}

/// Visits the lists of the base classes, then the class's own list. With Clang, visits only the class's own list or, without
/// one, an inherited list.
template <class List, class T, class Visit> constexpr void visitAll(Visit& visit)
{
    if constexpr (List::template declared<T>) {
        using Declared = typename List::template Declared<T>;
#ifdef __clang__ // Clang has no __direct_bases: only the nearest list is visited
        List::template visit<Declared>(visit);
#else
        visitBases<List>(Types<__direct_bases(T)...>{}, visit);
        if constexpr (std::is_same_v<Declared, T>) List::template visit<T>(visit);
#endif
    }
}

template <class T, class Owner> T memberType(T Owner::*);
} // namespace fields_detail

/// Calls visit(name, value) for each field of the object that FIELDS lists.
template <WithFields T, class Visit> constexpr void forEachField(T& object, Visit&& visit)
{
    auto each = [&](const char* name, auto member) { visit(name, object.*member); };
    fields_detail::visitAll<fields_detail::FieldList, std::remove_const_t<T>>(each);
}

/// Calls visit.operator()<Type>(name) for each field of the class that FIELDS lists, without an object.
template <WithFields T, class Visit> constexpr void forEachFieldType(Visit&& visit)
{
    auto each = [&](const char* name, auto member) {
        visit.template operator()<decltype(fields_detail::memberType(member))>(name);
    };
    fields_detail::visitAll<fields_detail::FieldList, T>(each);
}

/// Calls visit(name, left value, right value) for each field of two objects that FIELDS lists.
template <WithFields T, class Visit> constexpr void forEachField(T& left, T& right, Visit&& visit)
{
    auto each = [&](const char* name, auto member) { visit(name, left.*member, right.*member); };
    fields_detail::visitAll<fields_detail::FieldList, std::remove_const_t<T>>(each);
}
