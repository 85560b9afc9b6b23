/*
 * Stores each call to DebugMenu as an action and runs the actions in the order they were written
 * when Complete is called. Until then the menu isn't touched, not even looked up. Arguments are
 * kept from the time of the call, while getters and setters are run later by the menu. Sections,
 * groups and folds must be closed in the reverse order of their opening, just as with direct
 * calls.
 */
namespace Kx.Debug;

/// <summary>Records what a debug menu is made of, and makes all of it at once.</summary>
public sealed class DebugMenuBuilder
{
    private readonly List<Action> instructions = [];

    [NotYetUsed("For a builder that is used again.")]
    public DebugMenuBuilder Begin()
    {
        // Complete leaves the list as it is, so without this a second Complete would add the
        // earlier contents again.
        instructions.Clear();
        return this;
    }

    private DebugMenuBuilder Then(Action call)
    {
        instructions.Add(call);
        return this;
    }

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder Tab(string title) => Then(() => DebugMenu.CreateTab(title));

    /// <summary>
    /// The menu's own "Default" tab is 0, so the first tab added after it is 1.
    /// </summary>
    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder SwitchTab(int tabIndex) => Then(() => DebugMenu.NavigateToTab(tabIndex));

    public DebugMenuBuilder Section(string title, string? id = null) => Then(() => DebugMenu.BeginSection(title, id));
    public DebugMenuBuilder SectionEnd() => Then(DebugMenu.EndSection);

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder HGroup(string? id = null) => Then(() => DebugMenu.BeginHorizontal(id));

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder HGroupEnd() => Then(DebugMenu.EndHorizontal);

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder VGroup(string? id = null) => Then(() => DebugMenu.BeginVertical(id));

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder VGroupEnd() => Then(DebugMenu.EndVertical);

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder Collapse(string title, bool startOpen, string? id = null) => Then(() => DebugMenu.BeginCollapse(title, startOpen, id));

    [NotYetUsed("For larger menus.")]
    public DebugMenuBuilder CollapseEnd() => Then(DebugMenu.EndCollapse);

    public DebugMenuBuilder Text(string? text, Func<string>? getter = null, string? id = null) => Then(() => DebugMenu.Text(text, getter, id));

    [NotYetUsed("For values that developers type in.")]
    public DebugMenuBuilder Input(Func<string>? getter, Action<string>? setter, string? id = null) => Then(() => DebugMenu.Input(getter, setter, id));

    public DebugMenuBuilder Button(string text, Action action, string? id = null) => Then(() => DebugMenu.Button(text, action, id));

    public DebugMenuBuilder Toggle(string text, Func<bool>? getter, Action<bool>? setter, string? id = null) =>
        Then(() => DebugMenu.Toggle(text, getter, setter, id));

    /// <summary>
    /// Elements go to the tab that is open now, unless a recorded SwitchTab changes it on the way.
    /// </summary>
    public void Complete() => instructions.ForEach(static call => call());
}
