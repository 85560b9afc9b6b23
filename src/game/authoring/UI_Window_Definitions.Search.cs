/*
 * Narrows the list of the current chart's definitions by one filter and the typed text.
 * BtnClicked_Filter steps _filter through the names from FiltersOf and has ShowFound build the
 * list anew. The three fixed filters test an entry itself and leave the text to the list's own
 * search, while any other name stands for a component's static search method, which gets the text
 * as an argument.
 */
using System.Reflection;

// Finds definitions.
public partial class UI_Window_Definitions
{
    private const string Everything = "Everything", OnlyChanged = "Changed here", OnlyOldFormat = "To repair";

    private string _filter = Everything;

    /// <summary>What the list can be narrowed to. Some components offer searches of their own, such as texts without a translation.</summary>
    private static IEnumerable<string> FiltersOf(PropertyEditor.Chart chart) => PropertyEditor.ChartDefComponentSearchMethods()
        .Where(search => chart.defEntries.Any(entry => ComponentFor(search.Value.type, entry) is not null))
        .Select(static search => search.Key).Prepend(OnlyOldFormat).Prepend(OnlyChanged).Prepend(Everything);

    private static PropertyEditor.DefEntryComponent? ComponentFor(Type type, PropertyEditor.DefEntry entry) =>
        type == typeof(DefComponent) ? entry.Components.FirstOrDefault() : entry.GetDefEntryComponent(type.Name);

    /// <summary>Goes on to the next kind of definitions.</summary>
    [Callable]
    public void BtnClicked_Filter()
    {
        if (PropertyEditor.CurrentChart is not { } chart)
            return;
        string[] filters = [.. FiltersOf(chart)];
        // A filter that this chart doesn't offer has index -1, so the next is 0, Everything. The
        // last one wraps: with four filters, (3 + 1) % 4 is 0.
        _filter = filters[(Array.IndexOf(filters, _filter) + 1) % filters.Length];
        ShowFound();
    }

    [Callable]
    public void ValueChanged_Search(string text)
    {
        if (PropertyEditor.ChartDefComponentSearchMethods().ContainsKey(_filter))
            ShowFound();
        else
            _definitions.CurrentSearchString = text;
    }

    private void ShowFound()
    {
        _filterText.Text = _filter;
        var entries = PropertyEditor.CurrentChart?.defEntries ?? [];
        // The searches of components get the typed text, for example a date.
        bool hasSearch = PropertyEditor.ChartDefComponentSearchMethods().TryGetValue(_filter, out var search);
        // Emptied for component searches, or the list would narrow their results by the same text
        // again.
        _definitions.CurrentSearchString = hasSearch ? "" : _search.Text;
        _definitions.Show([.. entries.Where(entry => _filter switch
        {
            Everything => true,
            OnlyChanged => entry.IsDirty,
            OnlyOldFormat => entry.IsWrongFormat,
            _ => hasSearch && IsFoundBy(search.methodInfo, ComponentFor(search.type, entry)),
        })]);
    }

    /// <summary>
    /// An entry without the component or its instance isn't found, nor is one for which the method
    /// returns anything but true.
    /// </summary>
    private bool IsFoundBy(MethodInfo search, PropertyEditor.DefEntryComponent? component) =>
        component?.DefComponentInstance is { } instance && search.Invoke(null, [instance, _search.Text]) is true;
}
