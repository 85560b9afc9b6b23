using Ardmoth;

// Shows the creature and the character it talks to.
public partial class TamselCamera
{
    /// <summary>Characters further away are not in the same picture.</summary>
    private const float FarthestTalk = 6;

    /// <summary>
    /// The angle between the view and the way from the creature to the other. At 0 the creature's back hides the other, at 180 it is
    /// the reverse.
    /// </summary>
    private const float TalkAngle = 75, LeastTalkAngle = 50, MostTalkAngle = 115;

    private static Vector3? _talkedTo;

    /// <summary>Turns the camera in the next frame, so that the creature and the character at this place stand side by side.</summary>
    public static void ShowTalk(Vector3 other) => _talkedTo = other;

    private void TurnToTalk()
    {
        if (_talkedTo is not { } other)
            return;
        _talkedTo = null;
        var target = _cameraLookAtTransform!.Position;
        var way = (other - target) with { Y = 0 };
        if (way.Length() is < 0.1f or > FarthestTalk)
            return;
        float ahead = Rotations.ToAngles(Rotations.Look(way)).Y;
        if (FirstPersonModeOrForced)
        {
            _mouseOrbitingDestY = ahead;
            return;
        }
        float angle = Maths.DeltaAngle(ahead, _mouseOrbitingY);
        if (MathF.Abs(angle) is > LeastTalkAngle and < MostTalkAngle)
            return;
        float side = angle < 0 ? -TalkAngle : TalkAngle;
        _mouseOrbitingDestY = ahead + (HasRoom(side) || !HasRoom(-side) ? side : -side);

        bool HasRoom(float turn) => CameraClearance.Instance.OrNull()?.HasRoom(target, _mouseOrbitingX, ahead + turn, _orbitDistance) != false;
    }
}
