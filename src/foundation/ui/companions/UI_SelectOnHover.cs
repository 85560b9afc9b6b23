/// <summary>Selects its control when the pointer comes over it, so that keys and the pointer never mark two controls at once.</summary>
public class UI_SelectOnHover : BehaviourBase, IPointerEnter
{
    public void OnPointerEnter(PointerEvent pointer) => TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
}
