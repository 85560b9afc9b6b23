/// <summary>A dialogue that characters and things can start, and when it is available.</summary>
[ChartComponent("Dialog")]
public class DialogDefComponent : DefComponent
{
    /// <summary>A template with a <see cref="DialogueTreeController"/> on its root.</summary>
    [ChartBundle] public ChartBundle bundle = new();
    [ChartDate] public ChartDate availability = new();

    /// <summary>If there are any, only these periods count, and not <see cref="availability"/>.</summary>
    [ChartList, ChartDef("Calendar")] public List<string>? calendarRefs;

    public string BundleID => bundle.bundlePath;
}

[ChartTemplate("Dialog", "", "Dialog")]
public class DialogTemplate : ChartTemplateBase
{
    public DialogDefComponent? dialogDefComponent;
}
