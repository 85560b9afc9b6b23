/// <summary>Keeps a button beside something in the kitchen. In narrow windows, the kitchen is seen from further away.</summary>
public class KitchenButton : BehaviourBase
{
    /// <summary>The middle of the button, in the kitchen.</summary>
    [Authored] private Vector3 _place;

    protected override void OnUpdate()
    {
        if (Camera.Main.OrNull() is not { } kitchen || SceneObject.Parent.OrNull()?.Transform is not Rect parent)
            return;
        var point = kitchen.WorldToScreen(_place);
        if (parent.PointAt(new Vector2(point.X, point.Y), GetInParents<Canvas>().OrNull()?.Camera, out var local))
            Transform.LocalPosition = new Vector3(local, 0);
    }
}
