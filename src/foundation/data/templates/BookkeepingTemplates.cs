// Notes of the authoring tool about definitions. The game never gets them.

[ChartTemplate("Locked", "Locked/", "PropertyEditorLocked")]
public class PropertyEditorLockedTemplate : ChartTemplateBase
{
    public PropertyEditorLockedDefComponent? lockedDefComponent;
}

/// <summary>Somebody edits a definition, and nobody else may change it meanwhile.</summary>
[ChartComponent("Locked")]
public class PropertyEditorLockedDefComponent : DefComponent
{
    [ChartString] public string userID = "";
    [ChartString] public string lockedDefID = "";
}

[ChartTemplate("Format", "Format/", "PropertyEditorFormatHash")]
public class PropertyEditorFormatTemplate : ChartTemplateBase
{
    public PropertyEditorFormatDefComponent? formatDefComponent;
}

/// <summary>The format of a template's components that somebody has accepted.</summary>
[ChartComponent("Format")]
public class PropertyEditorFormatDefComponent : DefComponent
{
    [ChartString] public string userID = "";
    [ChartString] public string templateClass = "";
    [ChartString] public string templateFormatHash = "";
}
