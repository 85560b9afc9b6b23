/// <summary>A button for one of the first creatures. The creature greets players who point at it.</summary>
public class StarterChoice : BehaviourBase, IPointerEnter, ISelect
{
    [ChartDef("CraftableItem"), Authored] private string _creature = "";

    public void OnPointerEnter(PointerEvent pointer) => UI_LoginAndRegistrationStage.instance.OrNull()?.Greet(_creature);

    public void OnSelect() => UI_LoginAndRegistrationStage.instance.OrNull()?.Greet(_creature);
}
