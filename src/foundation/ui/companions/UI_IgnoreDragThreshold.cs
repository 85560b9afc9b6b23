/// <summary>Lets drags on this element start with the first movement. Usually the pointer must move a few pixels first.</summary>
public class UI_IgnoreDragThreshold : BehaviourBase, IPotentialDrag
{
    public void OnInitializePotentialDrag(PointerEvent pointer) => pointer.UseDragThreshold = false;
}
