// Components with a single value, and components without any that only mark a def.

[ChartComponent("Int")]
public class IntDefComponent : DefComponent
{
    [ChartInt] public int intValue;
}

[ChartComponent("Float")]
public class FloatDefComponent : DefComponent
{
    [ChartFloat] public int floatValue;
}

[ChartComponent("Bool")]
public class BoolDefComponent : DefComponent
{
    [ChartBool] public bool boolValue;
}

[ChartComponent("String")]
public class StringDefComponent : DefComponent
{
    [ChartString] public string stringValue = "";
}

/// <summary>A facial expression for dialogues.</summary>
[ChartComponent("String")]
public class ExpressionDefComponent : DefComponent
{
    [ChartString] public string expressionName = "";
}

[ChartComponent("String")]
public class AnimationTriggerDefComponent : DefComponent
{
    [ChartString] public string animationTriggerName = "";
}

[ChartComponent("Class Name")]
public class ClassNameDefComponent : DefComponent
{
    [ChartString] public string className = "";
}

[ChartComponent("Old DefID")]
public class OldDefIDDefComponent : DefComponent
{
    [ChartString(Label = "Old DefID")] public string oldDefID = "";
}

/// <summary>Marks things that players may give a name.</summary>
[ChartComponent("Custom Name")]
public class NameDefComponent : DefComponent;

[ChartComponent("Old Localization")]
public class OldLocalizationDefComponent : DefComponent;

[ChartComponent("Editor Screenshot")]
public class EditorScreenshotDefComponent : DefComponent;

/// <summary>Fills its fields from the def's column "DataJSON".</summary>
[NotYetUsed("For data of other tools. Definitions of the game have fields of their own.")]
public class JSONDefComponent : DefComponent
{
    public override void LoadEntry()
    {
        if (def.headerNameToDataDict?.GetValueOrDefault("DataJSON") is { Length: > 0 } json)
            FieldJson.ReadOver(this, json);
    }
}

/// <summary>Base of assets that can be exported as JSON.</summary>
[NotYetUsed("For authoring tools that export assets.")]
public abstract class JSONDataAsset : Asset
{
    public abstract string ToJSON();
}
