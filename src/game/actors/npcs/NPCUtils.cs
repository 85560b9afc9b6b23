/// <summary>Helps people who write characters.</summary>
[NotYetUsed("For tools that list what characters are made of.")]
public static class NPCUtils
{
    /// <summary>The definitions of the body parts that a character has. Empty if the character or its look is missing.</summary>
    public static List<BaseDef> GetNpcBodyParts(string inDefId) =>
        ActorNPCChartData.GetDefWithDefID(inDefId)?.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo is not { } look ? []
            : [.. look.bodyParts.Where(static part => part.attached).Select(static part => part.BodyPartDef).OfType<BaseDef>()];

    /// <summary>The paths of all models in a folder and the folders below it.</summary>
    public static List<string> GetFBXPaths(string inPath)
    {
        var found = new List<string>();
        foreach (string file in Directory.GetFiles(inPath).Order(StringComparer.Ordinal))
        {
            if (file.EndsWith(".fbx", StringComparison.Ordinal) && !file.Contains(".meta"))
                found.Add(file);
        }
        foreach (string folder in Directory.GetDirectories(inPath).Order(StringComparer.Ordinal))
            found.AddRange(GetFBXPaths(folder));
        return found;
    }
}
