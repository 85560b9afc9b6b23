/// <summary>A field of a definition in the authoring tool. Fields that refer to another definition show its name, and take names or ids.</summary>
public class DefinitionFieldRow : BehaviourBase
{
    [Authored] private KxTextLabel _name;
    [Authored] private InputField _value;

    private DefComponent? _component;
    private Field? _field;
    private Action? _edited;

    /// <summary>The text in the field before somebody typed. It can be less than the value: long texts have one line here.</summary>
    private string _shown = "";

    /// <summary>The name of the component's class and the field, by which scripted players find the row.</summary>
    public string Key { get; private set; } = "";

    public string Text => _value.Text;

    protected override void OnCreate()
    {
        base.OnCreate();
        _value.onEndEdit.Add(Take);
    }

    /// <param name="edited">Called after each change.</param>
    public void Setup(DefComponent component, Field field, bool mayEdit, Action edited)
    {
        (_component, _field, _edited) = (component, field, edited);
        Key = $"{component.GetType().Name}.{field.Name}";
        _name.Text = PropertyEditor.DefEntryComponent.LabelOf(field);
        _value.ReadOnly = !mayEdit;
        Show();
    }

    /// <summary>The chart of the definitions that the field can hold. Null if it holds something else.</summary>
    private PropertyEditor.Chart? Target => _field!.Type == typeof(string)
        && PropertyEditor.FastCustomAttributes(_field.Info.DeclaringType!, _field.Name).OfType<ChartDefAttribute>().FirstOrDefault() is { } target
        ? PropertyEditor.CurrentProject?.GetChart(target.TargetChartName) : null;

    private void Show()
    {
        string text = FieldText.Read(_component!, _field!);
        // The field has one line, but texts can have several.
        _value.SetSilently(Target?.GetDefEntry(text)?.DefName ?? text.Replace("\n", "\\n"));
        _shown = _value.Text;
    }

    /// <summary>The definition that a name or an id means; null if there is none. Fields without a definition are empty or hold -1.</summary>
    private static string? IdOf(string text, PropertyEditor.Chart chart) =>
        text is "" or "-1" ? text : (chart.GetDefEntryWithDefName(text) ?? chart.GetDefEntry(text))?.defID;

    /// <summary>Takes what was typed. A text that the field can't hold disappears again.</summary>
    public void Take(string text)
    {
        if (_component is null || _value.ReadOnly || text == _shown)
            return;
        string before = FieldText.Read(_component, _field!);
        text = Target is { } chart ? IdOf(text, chart) ?? before : text.Replace("\\n", "\n");
        if (text != before && FieldText.Write(_component, _field!, text))
            _edited?.Invoke();
        Show();
    }
}
