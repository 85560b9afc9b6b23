/// <summary>Marks a field whose value differs between builds, for authoring tools.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ApplyBuildPresetAttribute : Attribute;
