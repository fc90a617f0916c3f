namespace Harrowdeep.Content;

/// An instrument's place in the orchestra.
/// Program: its number among the sampled instruments. Low and High: between which tones it accompanies.
/// Level: how loud it is while it plays, in decibels. Pan: -1 left to 1 right. Far: how much of the hall is heard.
/// Players: several differ a little and spread out. Slow: seconds that it needs to speak.
readonly record struct Seat(
    string Name,
    int Program,
    int Low,
    int High,
    float Level,
    float Pan,
    float Far,
    int Players = 1,
    float Slow = 0
);
