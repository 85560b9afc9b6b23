/// <summary>
/// Tells whether routines of a creature's clothing are still running.
/// </summary>
public enum ActorClothingBuildState { Building = 0, Built = 1 }
