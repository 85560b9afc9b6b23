namespace Tamsel.Protocol;

/// <summary>Something that is wrong with changed definitions.</summary>
/// <param name="Id">The definition at fault. Empty if it isn't known.</param>
/// <param name="Message">What is wrong and what to do, for authors.</param>
/// <param name="IsLeftOut">The game can't use the change of this definition, so players get what was built. False if it only breaks a rule.</param>
public sealed record DefinitionProblem(string Id, string Message, bool IsLeftOut);
