/// <summary>An arrow around the middle of the screen that points to an object in the world.</summary>
public class UI_MinimapIndicator : ManagedBehaviour
{
    /// <summary>How far from the middle the arrow may go, and in which steps, to make room for what the player needs to see.</summary>
    private const float Farthest = 350, Step = 10;
    private const float HalfSize = 30, MoveRate = 10;

    private MinimapBlipData? _data;

    /// <summary>The arrow itself. This element stays in the middle and turns.</summary>
    private Rect? _arrow;
    private float _usualDistance;

    public void SetBlipData(MinimapBlipData data)
    {
        _data = data;
        if (!data.blipIndicator.Exists())
            return;
        var visual = data.blipIndicator.Copy(SceneObject);
        visual.Transform.LocalScale = new Vector3(data.indicatorScale);
        if (visual.GetInChildren<KxImage>(inactive: true) is { } image && image.Exists())
        {
            image.Color = image.Color with { A = data.blipIndicatorAlpha };
            _arrow = image.Rect;
            _usualDistance = _arrow.LocalPosition.Y;
        }
        SceneObject.Name = $"{data.blipIndicator.Name}_Indicator";
    }

    /// <summary>Turns the arrow. It points up if the player has to go where the camera looks.</summary>
    /// <param name="way">From the player, not from the camera: places between the two are in front of the camera, but behind the player.</param>
    public void PointAlong(Vector3 way, Transform camera)
    {
        if (_data.OrNull() is not { blipIndicatorRotateToEdge: true })
            return;
        var seen = camera.DirectionToLocal(way with { Y = 0 });
        var direction = new Vector2(seen.X, seen.Z).Normalized();
        Transform.SetLocal(Vector3.Zero, Rotations.FromAngles(0, 0, MathF.Atan2(direction.Y, direction.X) * (180 / MathF.PI) - 90), Vector3.One);
        if (!_arrow.Exists() || ((Rect)Transform).ParentRect.OrNull() is not { } middle)
            return;
        float distance = FindFreeDistance(middle, direction, CreatureArea(middle), UI_InteractionPrompt.instance.OrNull()?.AreaIn(middle));
        _arrow.LocalPosition = new Vector3(0, Maths.Lerp(_arrow.LocalPosition.Y, distance, 1 - MathF.Exp(-MoveRate * Clock.DeltaTime)), 0);
    }

    /// <summary>
    /// The arrow must cover neither the player's creature, nor the prompt that says which key to press, nor what somebody says.
    /// </summary>
    private float FindFreeDistance(Rect middle, Vector2 way, Area? creature, Area? prompt)
    {
        for (float distance = _usualDistance; distance <= Farthest; distance += Step)
        {
            var arrow = new Area(way * distance - new Vector2(HalfSize), way * distance + new Vector2(HalfSize));
            if (creature?.Overlaps(arrow) != true && prompt?.Overlaps(arrow) != true
                && UI_ScreenSpaceTransformCanvas.instance.OrNull()?.HasWordsIn(middle, arrow) != true)
                return distance;
        }
        return Farthest;
    }

    private static Area? CreatureArea(Rect space)
    {
        if (Avatar_Local.instance.OrNull() is not { } player || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera
            || TamselCamera.FirstPersonModeOrForced)
            return null;
        var uiCamera = UI_CanvasRoot.instance.OrNull()?.UICamera;
        var place = player.Transform.Position;
        var feet = CoreSharedUtils.WorldToElementPosition(space, camera, place, uiCamera);
        var head = CoreSharedUtils.WorldToElementPosition(space, camera, place + Vector3.UnitY * ActorStride.BodyHeight, uiCamera);
        float halfWidth = MathF.Abs(head.Y - feet.Y) / 2;
        return new Area(Vector2.Min(feet, head) - new Vector2(halfWidth, 0), Vector2.Max(feet, head) + new Vector2(halfWidth, 0));
    }
}
