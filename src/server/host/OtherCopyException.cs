namespace Tamsel.Server;

/// <summary>Another copy of the game, or another version of it, is running and uses the same stored game.</summary>
public sealed class OtherCopyException(string folder)
    : IOException($"Another copy of the game uses \"{folder}\": close it, or start this one with another folder (--server).");
