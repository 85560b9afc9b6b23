/// <summary>Base of the controls that change the creature.</summary>
public abstract class UI_CustomizationControl : BehaviourBase
{
    /// <summary>The look that the player edits. Null while the stage is empty.</summary>
    public ActorInfo? ActorInfo => UI_Stage_Avatar.EditedLook;

    /// <summary>Whether a designer edits the creature of a definition. The limits for players don't apply then.</summary>
    public static bool DesignMode => UI_Window_CreatureCustomization.IsOpenForDesigner;

    /// <summary>Whether the current creature has anything that this control can change.</summary>
    public abstract bool CheckIsValid();
}

/// <summary>Tells the page that a list belongs to it. The list itself is another component.</summary>
public class UI_CustomizationControl_ItemList : UI_CustomizationControl
{
    public override bool CheckIsValid() => ActorInfo is not null;
}

/// <summary>
/// Replaces the frame of the pages by a panel for choosing another creature.
/// </summary>
[NotYetUsed("For windows whose pages have no room for the creatures. In this game, they have a page of their own.")]
public class UI_Control_SwitchCreature : UI_CustomizationControl
{
    [Authored] private SceneObject _pageFrameBg;
    [Authored] private SceneObject _externalPageGroup;

    public override bool CheckIsValid() => true;

    protected override void OnEnable() => Show(true);
    protected override void OnDisable() => Show(false);

    private void Show(bool panel)
    {
        _pageFrameBg.OrNull()?.SetActive(!panel);
        _externalPageGroup.OrNull()?.SetActive(panel);
    }
}
