namespace Tamsel.RandomPlayer.Tests;

/// <summary>How far a player is in the game: one without anything, one in the middle of the first quest, and one who owns nearly everything.</summary>
public enum PlayerKind { Newcomer, Midway, Rich }
