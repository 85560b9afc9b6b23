/// <summary>One of the creatures to begin with. It is glad when somebody turns to it.</summary>
public class StarterChoice : BehaviourBase, IPointerEnter, ISelect
{
    [ChartDef("CraftableItem"), Authored] private string _creature = "";

    public void OnPointerEnter(PointerEvent pointer) => UI_LoginAndRegistrationStage.instance.OrNull()?.Greet(_creature);

    public void OnSelect() => UI_LoginAndRegistrationStage.instance.OrNull()?.Greet(_creature);
}
