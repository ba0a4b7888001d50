// EACH(what, a, b, c) is what(a) what(b) what(c): for tables of declarations. Up to 60 items.
#pragma once

#define EACH_PARENS ()
#define EACH_EXPAND(...) EACH_EXPAND1(EACH_EXPAND1(EACH_EXPAND1(EACH_EXPAND1(__VA_ARGS__))))
#define EACH_EXPAND1(...) EACH_EXPAND2(EACH_EXPAND2(EACH_EXPAND2(EACH_EXPAND2(__VA_ARGS__))))
#define EACH_EXPAND2(...) EACH_EXPAND3(EACH_EXPAND3(EACH_EXPAND3(EACH_EXPAND3(__VA_ARGS__))))
#define EACH_EXPAND3(...) __VA_ARGS__
#define EACH(what, ...) __VA_OPT__(EACH_EXPAND(EACH_NEXT(what, __VA_ARGS__)))
#define EACH_NEXT(what, first, ...) what(first) __VA_OPT__(EACH_AGAIN EACH_PARENS(what, __VA_ARGS__))
#define EACH_AGAIN() EACH_NEXT

// The same with commas between them.
#define EACH_COMMA(what, ...) __VA_OPT__(EACH_EXPAND(EACH_COMMA_NEXT(what, __VA_ARGS__)))
#define EACH_COMMA_NEXT(what, first, ...) \
  what(first) __VA_OPT__(, EACH_COMMA_AGAIN EACH_PARENS(what, __VA_ARGS__))
#define EACH_COMMA_AGAIN() EACH_COMMA_NEXT
