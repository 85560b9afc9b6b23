// Components that hold one value, or say something by being there.

[ChartComponent("Int")]
public partial class IntDefComponent : DefComponent
{
    [ChartInt] public int intValue;
}

[ChartComponent("Float")]
public partial class FloatDefComponent : DefComponent
{
    [ChartFloat] public int floatValue;
}

[ChartComponent("Bool")]
public partial class BoolDefComponent : DefComponent
{
    [ChartBool] public bool boolValue;
}

[ChartComponent("String")]
public partial class StringDefComponent : DefComponent
{
    [ChartString] public string stringValue = "";
}

/// <summary>An expression of a face, which dialogues name.</summary>
[ChartComponent("String")]
public partial class ExpressionDefComponent : DefComponent
{
    [ChartString] public string expressionName = "";
}

[ChartComponent("String")]
public partial class AnimationTriggerDefComponent : DefComponent
{
    [ChartString] public string animationTriggerName = "";
}

[ChartComponent("Class Name")]
public partial class ClassNameDefComponent : DefComponent
{
    [ChartString] public string className = "";
}

[ChartComponent("Old DefID")]
public partial class OldDefIDDefComponent : DefComponent
{
    [ChartString(Label = "Old DefID")] public string oldDefID = "";
}

/// <summary>Players may name it.</summary>
[ChartComponent("Custom Name")]
public partial class NameDefComponent : DefComponent;

[ChartComponent("Old Localization")]
public partial class OldLocalizationDefComponent : DefComponent;

[ChartComponent("Editor Screenshot")]
public partial class EditorScreenshotDefComponent : DefComponent;

/// <summary>Reads its fields from the column of its def.</summary>
public partial class JSONDefComponent : DefComponent
{
    public override void LoadEntry()
    {
        if (def.headerNameToDataDict?.GetValueOrDefault("DataJSON") is { Length: > 0 } json)
            FieldJson.ReadOver(this, json);
    }
}

/// <summary>Data of the game that can be written as JSON.</summary>
public abstract class JSONDataAsset : Asset
{
    public abstract string ToJSON();
}
