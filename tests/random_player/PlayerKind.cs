namespace Tamsel.RandomPlayer.Tests;

/// <summary>How far a player is: without anything, in the middle of the first quest, or with nearly everything that one can own.</summary>
public enum PlayerKind { Newcomer, Midway, Rich }
