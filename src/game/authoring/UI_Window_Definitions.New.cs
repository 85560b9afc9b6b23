// Makes new definitions.
public partial class UI_Window_Definitions
{
    /// <summary>The buttons for definitions that may do instead of a new one.</summary>
    private readonly List<SceneObject> _suggestions = [];

    /// <summary>The chart for a new definition. Null if none is chosen.</summary>
    private PropertyEditor.Chart? ChartForNew
    {
        // The chart of the chosen entry goes before the current one. A chart that isn't commitable
        // gives null and leaves a hint in the progress text, which Watch shows, so reading this
        // property can change what the window says.
        get
        {
            var chart = _entry?.parentChart ?? PropertyEditor.CurrentChart!;
            if (chart.commitable)
                return chart;
            PropertyEditor.CurrentStateProgress = "Choose a chart for it, or a definition like it";
            return null;
        }
    }

    /// <summary>
    /// In a chart named Items this gives New_Items, or Sword_New if an entry named Sword is chosen.
    /// </summary>
    private string NameForNew(PropertyEditor.Chart chart) => _entry is null ? $"New_{chart.name}" : $"{_entry.DefName}_New";

    /// <summary>
    /// Goes from the nearest model to the most general: the chosen entry, the chart's first entry,
    /// the first template whose attribute lists this chart, and at last NoTemplate.
    /// </summary>
    private string TemplateForNew(PropertyEditor.Chart chart) => (_entry ?? chart.defEntries.FirstOrDefault())?.TemplateClass
        ?? PropertyEditor.ChartTemplates().Find(found => found.attribute.charts.Contains(chart.name))?.templateType.Name ?? nameof(NoTemplate);

    /// <summary>Makes an empty definition like the chosen one. Some kinds ask for their values first.</summary>
    [Callable]
    public void BtnClicked_New()
    {
        // IsBusy is tested first, because ChartForNew could otherwise write its hint over the
        // progress of the running work.
        if (IsBusy || ChartForNew is not { } chart)
            return;
        string name = NameForNew(chart), template = TemplateForNew(chart);
        if (PropertyEditor.GetChartTemplate(template).templateInstance.OnCreateGUI().ToList() is { Count: > 0 } questions)
            Ask(chart, name, template, questions);
        else
            Make(chart, name, template, null);
    }

    /// <summary>Makes a definition with the values of the chosen one.</summary>
    [Callable]
    public void BtnClicked_Copy()
    {
        // Without a chosen entry this stops before ChartForNew is read, so no hint appears.
        if (_entry is not null && ChartForNew is { } chart)
            Make(chart, NameForNew(chart), TemplateForNew(chart), _entry.DataJSON);
    }

    private void Make(PropertyEditor.Chart chart, string name, string template, string? data) =>
        Do(chart.CreateNewRoutine(name, template, data, null, entry => Show(chart, entry)));

    private void Show(PropertyEditor.Chart chart, PropertyEditor.DefEntry entry)
    {
        // The chart has to come first: ShowChart ends with ShowEntry(null), which would undo the
        // selection.
        ShowChart(chart);
        Select(entry);
    }

    private void Ask(PropertyEditor.Chart chart, string name, string templateClass, List<CreationField> questions)
    {
        var template = PropertyEditor.GetChartTemplate(templateClass);
        ShowEntry(null);
        _aboutText.Text = "Does one of those below do? Otherwise fill this in.";
        _nameField.ReadOnly = false;
        _nameField.SetSilently(name);
        _componentTitle.Text = $"New: {template.attribute.label}";
        _rows.Add(_componentTitle.SceneObject.Copy(_fieldParent, active: true));
        var answers = questions.ConvertAll(question =>
        {
            // Starts each question empty, so that the first Suggest below doesn't go by an earlier
            // text.
            question.Write("");
            var row = _fieldRow.SceneObject.Copy(_fieldParent, active: true);
            _rows.Add(row);
            var field = row.Get<DefinitionFieldRow>()!;
            field.Ask(question.Label, text =>
            {
                question.Write(text);
                Suggest(chart, template.templateInstance);
            });
            return (Question: question, Field: field);
        });
        AddButton("Create", () =>
        {
            // If the last attempt was refused, it has used up the texts. So they are written again.
            answers.ForEach(static answer => answer.Question.Write(answer.Field.Text));
            // An emptied name field falls back to the proposed name.
            Make(chart, _nameField.Text.Length > 0 ? _nameField.Text : name, templateClass, null);
        });
        Suggest(chart, template.templateInstance);
    }

    private void Suggest(PropertyEditor.Chart chart, ChartTemplateBase template)
    {
        foreach (var old in _suggestions)
        {
            // The old buttons have to leave _rows too, or it would keep destroyed objects.
            _rows.Remove(old);
            old.Destroy();
        }
        _suggestions.Clear();
        foreach (var (id, label) in template.GetSuggestions() ?? [])
        {
            AddButton(label, () =>
            {
                // Looked up only at the click. An id that the chart doesn't know does nothing.
                if (chart.GetDefEntry(id) is { } known)
                    Show(chart, known);
            });
            // Relies on AddButton appending its button to _rows, so that the last row is the new
            // one.
            _suggestions.Add(_rows[^1]);
        }
    }
}
