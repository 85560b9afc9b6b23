using System.Text.Json;
using FilePath = System.IO.Path;

// The chosen definition.
public partial class UI_Window_Definitions
{
    /// <summary>How long another window may take to open, in seconds.</summary>
    private const float LongestOpening = 20;

    [Authored] private InputField _nameField;
    [Authored] private KxTextLabel _aboutText;
    [Authored] private KxTextLabel _lockButtonText;
    [Authored] private SceneObject _fieldView;
    [Authored] private SceneObject _textView;
    [Authored] private KxTextLabel _text;
    [Authored] private SceneObject _fieldParent;
    [Authored] private KxTextLabel _componentTitle;
    [Authored] private DefinitionFieldRow _fieldRow;
    [Authored] private Button _fieldButton;

    private readonly List<SceneObject> _rows = [];
    private PropertyEditor.DefEntry? _entry;

    /// <summary>The last deleted definition of the chart whose history can be seen.</summary>
    private HistoryEntryData? _lost;

    /// <summary>The definition whose fields can be seen.</summary>
    public PropertyEditor.DefEntry? Entry => _entry;

    private static PropertyEditor.Project Project => PropertyEditor.CurrentProject!;

    private static string ExportPath(string extension)
    {
        string folder = FilePath.Combine(PropertyEditor.PropertyChartCacheFolderPath, "exports");
        Directory.CreateDirectory(folder);
        return FilePath.Combine(folder, $"{PropertyEditor.CurrentChart!.name}.{extension}");
    }

    /// <summary>Who keeps the developer from changing a definition; empty if nobody does.</summary>
    private static string HolderOf(PropertyEditor.DefEntry entry) =>
        Project.GetLockForID(entry.defID).Lock is { } held
            && !held.userID.Equals(PropertyEditor.LoginUserName.Trim(), StringComparison.OrdinalIgnoreCase) ? held.userID : "";

    private static bool MayEdit(PropertyEditor.DefEntry entry) => HolderOf(entry).Length == 0 && !entry.IsWrongFormat;

    /// <summary>
    /// Shows a definition that was clicked. With the key for shortcuts held, those chosen before stay chosen, and get the same edits.
    /// </summary>
    private void Choose(PropertyEditor.DefEntry entry)
    {
        if ((Keyboard.Modifiers & KeyModifiers.Shortcut) == 0)
            _definitions.Others.Clear();
        else if (_entry is not null)
            _definitions.Others.Add(_entry);
        _definitions.Others.Remove(entry);
        _definitions.RefreshRows();
        ShowEntry(entry);
    }

    private void ShowEntry(PropertyEditor.DefEntry? entry)
    {
        if (entry is null)
        {
            // If the list still marked a definition, the next search would open it, for example in place of the form for a new one.
            _definitions.DeselectCurrentItem();
            _definitions.Others.Clear();
            _definitions.RefreshRows();
        }
        (_entry, _lost) = (entry, null);
        ShowMarked(null);
        foreach (var row in _rows)
            row.Destroy();
        _rows.Clear();
        _suggestions.Clear();
        _nameField.SetSilently(entry?.DefName ?? "");
        if (entry is null)
        {
            _aboutText.Text = "Choose a definition. To edit several at once, hold Ctrl or Command.";
            return;
        }
        bool mayEdit = MayEdit(entry);
        _nameField.ReadOnly = !mayEdit;
        ShowAbout();
        foreach (var (label, press) in entry.Buttons())
        {
            AddButton(label, () =>
            {
                press();
                StartRoutine(StandAside());
            });
        }
        foreach (var component in entry.Components)
        {
            if (component.DefComponentInstance is not { } instance)
                continue;
            _componentTitle.Text = PropertyEditor.GetChartDefComponent(component.ComponentClass)?.attribute.label ?? component.ComponentClass;
            _rows.Add(_componentTitle.SceneObject.Copy(_fieldParent, active: true));
            foreach (var field in FieldTable.Of(instance.GetType()).Fields)
            {
                var row = _fieldRow.SceneObject.Copy(_fieldParent, active: true);
                row.Get<DefinitionFieldRow>()!.Setup(instance, field, mayEdit, value =>
                {
                    EditOthers(component.ComponentClass, field, value);
                    OnEdited();
                });
                _rows.Add(row);
            }
            foreach (var (label, press) in mayEdit ? component.Buttons() : [])
            {
                AddButton(label, () =>
                {
                    press();
                    ShowEntry(entry);
                    RefreshRows();
                });
            }
        }
    }

    /// <summary>Hides the tool while a button of it has another window open. It would cover the creature on the stage.</summary>
    private IEnumerator StandAside()
    {
        Hide();
        for (double end = Clock.RealTime + LongestOpening; !UI_Window_CreatureCustomization.IsOpenForDesigner && Clock.RealTime < end;)
            yield return null;
        while (UI_Window_CreatureCustomization.Current.Exists())
            yield return null;
        Show();
    }

    private void AddButton(string label, Action press)
    {
        var button = _fieldButton.SceneObject.Copy(_fieldParent, active: true);
        button.Name = label;
        button.GetInChildren<KxTextLabel>()!.Text = Markup.Literal(label);
        button.Get<Button>()!.onClick.Add(press);
        _rows.Add(button);
    }

    /// <summary>Shows a definition, and marks it in the list.</summary>
    private void Select(PropertyEditor.DefEntry entry)
    {
        if (_definitions.CurrentlySelectedData != entry)
            _definitions.SelectItem(entry);
        if (_entry != entry)
            ShowEntry(entry);
    }

    private void ShowAbout()
    {
        string holder = HolderOf(_entry!);
        bool isLocked = Project.GetLockForID(_entry!.defID).Entry is not null;
        _lockButtonText.Text = holder.Length > 0 ? "Locked" : isLocked ? "Unlock" : "Lock";
        _aboutText.Text = Markup.Literal($"{_entry.defID} · {_entry.Template.attribute.label}"
            + (holder.Length > 0 ? $" · {holder} holds the lock" : isLocked ? " · you hold the lock" : "")
            + (_entry.IsFromNewerGame ? " · written with a newer version of the game: get that one to change it"
                : _entry.IsWrongFormat ? " · written for another version of the game: repair it first" : "")
            + (_definitions.Others.Count(MayEdit) is > 0 and var others ? $" · edits also go to {others} more, except in lists and records" : "")
            + (_entry.Conflicts.Count > 0 ? $" · others have changed it too: {string.Join(", ", _entry.Conflicts)}" : ""));
    }

    /// <summary>
    /// Makes an edit also in the definitions that were chosen together with this one. Lists and records are edited entry by entry: all others keep
    /// their own, because a copy of the whole would replace more than was edited.
    /// </summary>
    private void EditOthers(string componentClass, Field field, string value)
    {
        if (field.Info.IsDefined(typeof(ChartListAttribute), false) || field.Info.IsDefined(typeof(ChartClassAttribute), false))
            return;
        foreach (var other in _definitions.Others.Where(MayEdit))
        {
            if (other.GetDefEntryComponent(componentClass)?.DefComponentInstance is { } component
                && FieldText.Write(component, field, value) is null)
                other.IsDirty = true;
        }
    }

    private void OnEdited()
    {
        _entry!.IsDirty = true;
        PropertyEditor.CurrentStateProgress = "";
        foreach (var row in _rows)
            row.Get<DefinitionFieldRow>().OrNull()?.ShowIfUsed();
        ShowAbout();
        RefreshRows();
    }

    [Callable]
    public void EndEdit_Name(string text)
    {
        if (_entry is null || _nameField.ReadOnly || text.Length == 0)
            return;
        _entry.DefName = text;
        _nameField.SetSilently(text);
        OnEdited();
    }

    private void ShowText(string text) => ShowMarked(Markup.Literal(text));

    /// <summary>Shows a text in the place of the fields, or the fields again.</summary>
    private void ShowMarked(string? text)
    {
        _fieldView.SetActive(text is null);
        _textView.SetActive(text is not null);
        _text.Text = text ?? "";
    }

    /// <summary>Shows what sending the definition would change, or its fields again.</summary>
    [Callable]
    public void BtnClicked_Compare()
    {
        if (_textView.ActiveSelf || _entry is null)
        {
            ShowMarked(null);
            return;
        }
        string lines = _entry.CachedDiffText;
        string fields = string.Concat(_entry.Components.Select(static component => component.CachedDiffText));
        // Pure blue and red can't be read on the dark window.
        ShowMarked(lines.Length == 0 ? "Nothing was changed since the last version."
            : $"{fields}\n{lines}".Replace("=blue>", "=#8FC7FF>").Replace("=red>", "=#FF9C7E>"));
    }

    /// <summary>Shows who has changed the chosen definition. Without one, who has changed the chart.</summary>
    [Callable]
    public void BtnClicked_History()
    {
        var chart = PropertyEditor.CurrentChart!;
        if (_entry is { } entry)
            Do(Project.RefreshHistoryRoutine(null, entry, history => ShowText(Describe(history))));
        else if (chart.commitable)
        {
            Do(Project.RefreshHistoryRoutine(chart, null, history =>
            {
                _lost = history.Find(change => change is { command: "remove", original: { } original }
                    && chart.GetDefEntry($"{original._id}") is null)?.original;
                ShowText((_lost is null ? "" : $"\"Take back\" brings \"{_lost.DefName}\" back, which was deleted.\n\n") + Describe(history));
            }));
        }
    }

    private static string Describe(List<HistoryEntry> history) => history.Count == 0 ? "Nobody has changed it with this tool."
        : string.Join('\n', history.Select(static change =>
            $"{change.PrettyDate}: {change.user}, {change.command} {change.data?.DefName}. {change.comment}"));

    [Callable]
    public void BtnClicked_Lock()
    {
        if (_entry is not { } entry)
            return;
        if (Project.GetLockForID(entry.defID).Entry is { } held)
            Do(After(Project.LockChart!.DeleteRoutine([held])));
        else
            Do(After(Project.LockRoutine(PropertyEditor.LoginUserName, entry.defID)));

        IEnumerator After(IEnumerator work)
        {
            yield return work;
            string why = PropertyEditor.CurrentStateProgress;
            // Shows whose lock it is now.
            yield return Project.RefreshChartsRoutine([Project.LockChart!, entry.parentChart], ShowAll);
            PropertyEditor.CurrentStateProgress = why;
        }
    }

    [Callable]
    public void BtnClicked_Delete()
    {
        if (_entry is null || _nameField.ReadOnly)
            return;
        _entry.MarkForDelete = !_entry.MarkForDelete;
        OnEdited();
    }

    /// <summary>
    /// Takes back what was not sent yet, in all chosen definitions. After a look at the history of a chart, brings back what was deleted last.
    /// </summary>
    [Callable]
    public void BtnClicked_Revert()
    {
        if (_entry is null && _lost is { } lost)
        {
            Do(PropertyEditor.CurrentChart!.RestoreRoutine(lost, entry =>
            {
                ShowFound();
                Select(entry);
            }));
            return;
        }
        foreach (var other in _definitions.Others)
            other.Revert();
        _entry?.Revert();
        ShowEntry(_entry);
        RefreshRows();
    }

    /// <summary>Brings the definition into the format of this version of the game. Older versions then leave it alone.</summary>
    [Callable]
    public void BtnClicked_Repair()
    {
        if (_entry is null or { IsFromNewerGame: true } || HolderOf(_entry).Length > 0)
            return;
        if (_entry.IsWrongFormat)
            Project.SetFormatForTemplateClass(_entry.TemplateClass);
        _entry.Repair();
        ShowEntry(_entry);
        RefreshRows();
    }

    /// <summary>Writes the chart as JSON, and as a table with what translators need.</summary>
    [Callable]
    public void BtnClicked_Export()
    {
        var chart = PropertyEditor.CurrentChart!;
        try
        {
            File.WriteAllText(ExportPath("json"), chart.ExportAsJSON());
            File.WriteAllText(ExportPath("csv"), chart.ExportAsCSV());
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            ShowText($"The chart can't be written: {problem.Message}");
            return;
        }
        // The export takes the mark from texts that have waited for a translation.
        ShowEntry(_entry);
        ShowText($"The chart is now in\n{ExportPath("json")}\n{ExportPath("csv")}\n\n"
            + "The table is for translators: it only holds texts with the mark needsTranslation. Import reads the file that was changed last.");
        RefreshRows();
    }

    [Callable]
    public void BtnClicked_Import()
    {
        string json = ExportPath("json"), csv = ExportPath("csv");
        if (!File.Exists(json) && !File.Exists(csv))
        {
            ShowText("Export the chart first, and change one of its files.");
            return;
        }
        var chart = PropertyEditor.CurrentChart!;
        bool isTable = File.GetLastWriteTimeUtc(csv) >= File.GetLastWriteTimeUtc(json);
        string result;
        try
        {
            // The table of all charts has lines for each of them.
            int count = !isTable ? chart.ImportAsJSON(File.ReadAllText(json)) : chart.commitable ? chart.ImportAsCSV(File.ReadAllText(csv))
                : Project.Charts.Sum(one => one.ImportAsCSV(File.ReadAllText(csv)));
            result = $"Changed definitions: {count}. Compare them before you send them.";
        }
        catch (Exception problem) when (problem is JsonException or FormatException or IOException or UnauthorizedAccessException)
        {
            result = $"The file can't be read: {problem.Message}" + (isTable ? "\n\nWhat stands before that place was taken." : "");
        }
        ShowEntry(_entry);
        ShowText(result);
        RefreshRows();
    }
}
