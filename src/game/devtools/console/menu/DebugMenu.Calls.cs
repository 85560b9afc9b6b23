/*
 * Turns static calls into the instructions that a debug menu page is made of. Each element or
 * container call fills a DMInstruction, and Record passes it to the menu's Add; the element itself
 * appears when OnUpdate next runs Construct. Instructions go to the tab that is open at the time
 * of the call, and the begin and end of a container must come in pairs. Without a menu, a call has
 * no effect but the error that Instance logs.
 */
namespace Kx.Debug;

public partial class DebugMenu
{
    /// <summary>
    /// Instance may run Init on the way, so the default tab and its page can be made just before
    /// the first instruction of a caller is added.
    /// </summary>
    private static void Record(DMInstruction instruction) => Instance.OrNull()?.Add(instruction);

    public static void Button(string text, Action onClick, string? id = null) =>
        Record(new() { action = DMInstruction.CREATE, type = DMInstruction.BUTTON, text = text, onClick = onClick, id = id });

    /// <summary>
    /// With a getter, the text is only a start value: the followers run right after the element is
    /// made and write the getter's result over it.
    /// </summary>
    public static void Text(string? text, Func<string>? getter = null, string? id = null) =>
        Record(new() { action = DMInstruction.CREATE, type = DMInstruction.TEXT, text = text, sGetter = getter, id = id });

    [NotYetUsed("For values that developers type in.")]
    public static void Input(Func<string>? getter, Action<string>? setter, string? id = null) =>
        Record(new() { action = DMInstruction.CREATE, type = DMInstruction.INPUT, sGetter = getter, sSetter = setter, id = id });

    public static void Toggle(string text, Func<bool>? getter, Action<bool>? setter, string? id = null) =>
        Record(new() { action = DMInstruction.CREATE, type = DMInstruction.TOGGLE, text = text, bGetter = getter, bSetter = setter, id = id });

    public static void BeginSection(string title, string? id = null) => Record(new() { action = DMInstruction.SECTION, title = title, id = id });
    public static void EndSection() => Record(new() { action = DMInstruction.UNSECTION });

    [NotYetUsed("For larger menus.")]
    public static void BeginHorizontal(string? id = null) =>
        Record(new() { action = DMInstruction.GROUP, direction = DMInstruction.HORIZONTAL, id = id });

    [NotYetUsed("For larger menus.")]
    public static void BeginVertical(string? id = null) =>
        Record(new() { action = DMInstruction.GROUP, direction = DMInstruction.VERTICAL, id = id });

    /// <summary>
    /// The direction isn't read at an end. Construct pops whatever container is innermost, so
    /// containers must be properly nested, not just equal in number.
    /// </summary>
    [NotYetUsed("For larger menus.")]
    public static void EndHorizontal() => Record(new() { action = DMInstruction.UNGROUP, direction = DMInstruction.HORIZONTAL });

    [NotYetUsed("For larger menus.")]
    public static void EndVertical() => Record(new() { action = DMInstruction.UNGROUP, direction = DMInstruction.VERTICAL });

    [NotYetUsed("For larger menus.")]
    public static void BeginCollapse(string title, bool startOpen, string? id = null) =>
        Record(new() { action = DMInstruction.COLLAPSE, title = title, open = startOpen, id = id });

    [NotYetUsed("For larger menus.")]
    public static void EndCollapse() => Record(new() { action = DMInstruction.UNCOLLAPSE });

    /// <summary>Adds a tab. The next elements still belong to the open one: call <see cref="NavigateToTab"/> first.</summary>
    [NotYetUsed("For larger menus.")]
    public static void CreateTab(string name) => Instance.OrNull()?.CreateTabPanel(name);

    [NotYetUsed("For larger menus.")]
    public static void NavigateToTab(int tab) => Instance.OrNull()?.Switch(tab);

    public static void ChangeTab(int tab)
    {
        if (Instance.OrNull() is { } menu)
            menu.StartRoutine(menu.FancyTabSwitch(tab));
    }

    [NotYetUsed("For menus that change while they are open.")]
    public static void Remove(string id) => Instance.OrNull()?.RemoveElement(id);
}
