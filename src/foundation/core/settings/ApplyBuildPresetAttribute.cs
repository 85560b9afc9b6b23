/// <summary>Marks a field whose value differs between builds, for authoring tools. Nothing reads it yet.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ApplyBuildPresetAttribute : Attribute;
