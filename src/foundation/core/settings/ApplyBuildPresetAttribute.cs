/// <summary>Marks a field whose value differs between builds, for authoring tools.</summary>
[NotYetUsed("For authoring tools that make several builds.")]
[AttributeUsage(AttributeTargets.Field)]
public sealed class ApplyBuildPresetAttribute : Attribute;
