namespace Tamsel.Engine;

/// <summary>The machine can't show the game: there is no screen, or the graphics card is too old. The message is for the player.</summary>
public sealed class DisplayException(string message) : Exception(message);
