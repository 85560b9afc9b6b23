/*
 * Builds the visible elements of the open tab from its recorded instructions. Construct empties
 * the panel, walks the instructions in order and keeps the open containers on a stack, so that
 * each element is copied from its template into the innermost one. Create and Fold also leave
 * actions in _followers for what must keep up with a getter or a fold, and OnUpdate runs them
 * after building. Clear drops followers and elements together, because the followers hold
 * references to the elements.
 */
namespace Kx.Debug;

public partial class DebugMenu
{
    /// <summary>
    /// Building looks up children of these templates by name, such as "SectionContent" or "Label",
    /// and relies on finding them, so a child renamed in a template must be renamed here too.
    /// </summary>
    [Authored] private SceneObject _buttonTemplate;
    [Authored] private SceneObject _textTemplate;
    [Authored] private SceneObject _inputTemplate;
    [Authored] private SceneObject _toggleTemplate;
    [Authored] private SceneObject _sectionTemplate;
    [Authored] private SceneObject _collapseTemplate;
    [Authored] private SceneObject _rowTemplate;
    [Authored] private SceneObject _columnTemplate;

    /// <summary>Show the current values of texts, fields, switches and folded groups.</summary>
    private readonly List<Action> _followers = [];

    private void Clear()
    {
        _followers.Clear();
        var children = tabPanels[tabIndex].Children;
        // Counts on a live list that DestroyNow shortens at once; with a delayed destroy the loop
        // wouldn't end.
        while (children.Count > 0)
            children[^1].DestroyNow();
    }

    /// <summary>Makes all elements of the open tab anew.</summary>
    private void Construct()
    {
        Clear();
        // The panel is the bottom of the stack. For a section with one button, the section's
        // content is pushed, the button is copied into it, and the pop leaves the panel on top
        // again.
        var parents = new Stack<SceneObject>([tabPanels[tabIndex]]);
        foreach (var instruction in instructions)
        {
            switch (instruction.action)
            {
                case DMInstruction.CREATE:
                    Create(instruction, parents.Peek());
                    break;
                case DMInstruction.GROUP:
                    var group = instruction.direction == DMInstruction.HORIZONTAL ? _rowTemplate : _columnTemplate;
                    parents.Push(group.Copy(parents.Peek(), active: true));
                    break;
                case DMInstruction.SECTION:
                    var section = _sectionTemplate.Copy(parents.Peek(), active: true);
                    TextOf(section, "TitleText").Text = instruction.title ?? "";
                    parents.Push(section.FindBelow("SectionContent")!);
                    break;
                case DMInstruction.COLLAPSE:
                    parents.Push(Fold(instruction, _collapseTemplate.Copy(parents.Peek(), active: true)));
                    break;
                // The three kinds of end land here. One pop too many would take the panel off and
                // leave Peek nothing to return.
                default:
                    parents.Pop();
                    break;
            }
        }
    }

    private SceneObject Fold(DMInstruction instruction, SceneObject group)
    {
        var toggle = group.FindBelow("Toggle")!.GetInChildren<Toggle>()!;
        var content = group.FindBelow("Content")!;
        TextOf(group, "Label").Text = instruction.title ?? "";
        toggle.SetSilently(instruction.open);
        // The follower applies the fold: it gives the content the toggle's value on each run,
        // first right after building, so the start value above can be set silently.
        _followers.Add(() => content.SetActive(toggle.Value));
        return content;
    }

    private void Create(DMInstruction instruction, SceneObject parent)
    {
        switch (instruction.type)
        {
            case DMInstruction.BUTTON:
                var button = _buttonTemplate.Copy(parent, active: true);
                TextOf(button, "Text").Text = instruction.text ?? "";
                button.Get<Button>()!.onClick.Add(() => instruction.onClick?.Invoke());
                break;
            case DMInstruction.TEXT:
                var text = _textTemplate.Copy(parent, active: true).GetInChildren<Label>()!;
                text.Text = instruction.text ?? "";
                if (instruction.sGetter is { } words)
                    _followers.Add(() => Follow(text, words()));
                break;
            case DMInstruction.INPUT:
                var input = _inputTemplate.Copy(parent, active: true).GetInChildren<InputField>()!;
                input.onChange.Add(typed => instruction.sSetter?.Invoke(typed));
                if (instruction.sGetter is { } value)
                    _followers.Add(() => Follow(input, value()));
                break;
            default:
                var toggle = _toggleTemplate.Copy(parent, active: true);
                TextOf(toggle, "Label").Text = instruction.text ?? "";
                var control = toggle.GetInChildren<Toggle>()!;
                control.onChange.Add(isOn => instruction.bSetter?.Invoke(isOn));
                if (instruction.bGetter is { } state)
                    _followers.Add(() => control.Value = state());
                break;
        }
    }

    private static Label TextOf(SceneObject element, string child) => element.FindBelow(child)!.GetInChildren<Label>()!;

    private static void Follow(Label label, string text)
    {
        // Followers run in every frame, so an unchanged text is left alone.
        if (label.Text != text)
            label.Text = text;
    }

    /// <summary>A field that somebody writes in isn't changed.</summary>
    private static void Follow(InputField field, string text)
    {
        if (!field.IsEditing && field.Text != text)
            field.Text = text;
    }
}
