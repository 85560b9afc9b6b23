namespace Tamsel.Engine;

/// <summary>What sounds take.</summary>
/// <param name="Mixing">The share of its time that the mixing thread works, in percent.</param>
/// <param name="Events">The share of the main thread's time for sound events, in percent.</param>
/// <param name="Bytes">The memory of all loaded sounds.</param>
/// <param name="Voices">The sounds that are mixed.</param>
/// <param name="Instances">The sound events that play, also those that are too far away to be heard.</param>
public readonly record struct SoundUsage(float Mixing, float Events, long Bytes, int Voices, int Instances);
