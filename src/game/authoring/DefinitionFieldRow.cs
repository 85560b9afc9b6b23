/// <summary>A field of a definition in the authoring tool. Fields that refer to other definitions show their names, and take names or ids.</summary>
public class DefinitionFieldRow : BehaviourBase
{
    [Authored] private KxTextLabel _name;
    [Authored] private InputField _value;

    private DefComponent? _component;
    private Field? _field;
    private Action<string>? _edited;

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

    /// <param name="edited">Called after each change, with the new value as <see cref="FieldText"/> writes it.</param>
    public void Setup(DefComponent component, Field field, bool mayEdit, Action<string> edited)
    {
        (_component, _field, _edited) = (component, field, edited);
        Key = $"{component.GetType().Name}.{field.Name}";
        _name.Text = PropertyEditor.DefEntryComponent.LabelOf(field);
        _value.ReadOnly = !mayEdit;
        Show();
        ShowIfUsed();
    }

    /// <summary>Hides the row while another field says that this one has no effect.</summary>
    public void ShowIfUsed()
    {
        if (_component is not null)
            SceneObject.SetActive(PropertyEditor.DefEntryComponent.IsVisible(_component, _field!));
    }

    /// <summary>Asks for a text that belongs to no definition yet.</summary>
    /// <param name="changed">Called after each typed letter.</param>
    public void Ask(string label, Action<string> changed)
    {
        Key = _name.Text = label;
        _value.onChange.Add(changed);
    }

    private void Show()
    {
        // The field has one line, but texts can have several.
        _value.SetSilently(DefinitionNames.Show(FieldText.Read(_component!, _field!), _field!).Replace("\n", "\\n"));
        _shown = _value.Text;
    }

    /// <summary>Takes what was typed. A text that the field can't hold disappears again, and the tool says why.</summary>
    public void Take(string text)
    {
        if (_component is null || _value.ReadOnly || text == _shown)
            return;
        string before = FieldText.Read(_component, _field!);
        string typed = _field!.Type == typeof(string) ? text.Replace("\\n", "\n") : text;
        string? ids = DefinitionNames.Read(typed, before, _field, out string mistake);
        if (ids is null)
            PropertyEditor.CurrentStateProgress = $"{_name.Text}: {mistake}";
        else if (ids != before)
        {
            if (FieldText.Write(_component, _field, ids) is { } refusal)
                PropertyEditor.CurrentStateProgress = $"{_name.Text} {refusal}";
            else
                _edited?.Invoke(ids);
        }
        Show();
    }
}
