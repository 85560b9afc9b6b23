/// <summary>Something on a page that changes the creature.</summary>
public abstract class UI_CustomizationControl : BehaviourBase
{
    /// <summary>The look that is being edited; none while the stage is empty.</summary>
    public ActorInfo? ActorInfo => UI_Stage_Avatar.EditedLook;

    /// <summary>The creature of a designer, who is held to no rules of players.</summary>
    public static bool DesignMode => UI_Window_CreatureCustomization.IsOpenForDesigner;

    /// <summary>There is something to change about the present look.</summary>
    public abstract bool CheckIsValid();
}

/// <summary>A list to choose from.</summary>
public class UI_CustomizationControl_ItemList : UI_CustomizationControl
{
    public override bool CheckIsValid() => ActorInfo is not null;
}

/// <summary>Chooses another creature, which takes the room of the pages.</summary>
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
