using Ardmoth;

// Shows the creature and the character it talks to.
public partial class TamselCamera
{
    /// <summary>
    /// The angle between the view and the way from the creature to the other. At 0 the creature's back hides the other. From 90 on, players would
    /// see only the back of the other's head.
    /// </summary>
    private const float TalkAngle = 58, LeastTalkAngle = 40, MostTalkAngle = 66;

    /// <summary>From closer behind, the player's creature hides a part of the one that it talks to.</summary>
    private const float HidingAngle = 25;

    /// <summary>From steeper above, creatures hide each other, and the text covers them.</summary>
    private const float MostTalkPitch = 16;

    private const float TalkShiftSpeed = 4;

    /// <summary>The height of most creatures. The text leaves the heads of two that stand on level ground free.</summary>
    private const float CreatureHeight = 1;

    /// <summary>From further below, the camera would be in the ground.</summary>
    private const float MostTalkDrop = 0.8f;

    private static Vector3? _talkedTo;
    private static float _heightOfOther;
    private static bool _turnsToTalk;

    /// <summary>Moves the middle of the picture from the creature to the point between both.</summary>
    private static Vector3 _talkShift;

    /// <summary>
    /// Turns the camera in the next frame, so that the creature and the character at this place stand side by side. They stay in the
    /// middle of the picture until the dialogue window closes.
    /// </summary>
    /// <param name="height">How tall the other is. The camera looks lower for small ones, which the text would hide.</param>
    public static void ShowTalk(Vector3 other, float height = CreatureHeight) => (_talkedTo, _heightOfOther, _turnsToTalk) = (other, height, true);

    private void FollowTalk(float deltaTime)
    {
        var target = _cameraLookAtTransform!.Position;
        var way = Vector3.Zero;
        if (_talkedTo is { } other && UI_Window_Dialog.IsInstantiatedAndOpen)
            way = (other - target) with { Y = 0 };
        else
            (_talkedTo, _turnsToTalk) = (null, false);
        // The direction isn't known before creatures that stood on one spot have stepped apart.
        if (_turnsToTalk && way.Length() > 0.1f)
        {
            _turnsToTalk = false;
            TurnToTalk(target, way);
        }
        // The camera has its place. Turning away from a wall, it would end behind the other's back.
        if (_talkedTo is not null)
            CameraClearance.Instance.OrNull()?.KeepSide();
        var shift = FirstPersonModeOrForced ? Vector3.Zero : (way / 2) with { Y = -TalkDrop };
        _talkShift = Vector3.Lerp(_talkShift, shift, Share(TalkShiftSpeed, deltaTime));
    }

    /// <summary>How much lower than the creature's head the other's is, because it is small or stands further down.</summary>
    private static float TalkDrop => _talkedTo is { } other && Avatar_Local.instance.OrNull() is { } player
        ? Math.Clamp(player.Transform.Position.Y + CreatureHeight - other.Y - MathF.Min(_heightOfOther, CreatureHeight), 0, MostTalkDrop) : 0;

    private static void TurnToTalk(Vector3 target, Vector3 way)
    {
        // Keys that are still held after the talk lead where this new view says.
        (_ownTurn, _steering) = (0, Vector2.Zero);
        float ahead = Rotations.ToAngles(Rotations.Look(way)).Y;
        if (FirstPersonModeOrForced)
        {
            _mouseOrbitingDestY = ahead;
            return;
        }
        float pitch = MathF.Min(_mouseOrbitingX, MostTalkPitch);
        _mouseOrbitingDestX = pitch;
        float angle = Maths.DeltaAngle(ahead, _mouseOrbitingY);
        float side = angle < 0 ? -TalkAngle : TalkAngle;
        if (MathF.Abs(angle) is < LeastTalkAngle or > MostTalkAngle)
            angle = side;
        // Keepers stand behind counters and posts, and others before walls. Look for the place from which one sees most of both.
        var point = target + way / 2 - Vector3.UnitY * TalkDrop;
        var face = target + way - Vector3.UnitY * TalkDrop;
        int most = -1;
        float best = angle;
        foreach (float turn in (ReadOnlySpan<float>)
            [angle, side, -side, side * 0.6f, -side * 0.6f, side * 1.3f, -side * 1.3f, side * 0.35f, -side * 0.35f])
        {
            int seen = CameraClearance.CountSeen(target, face, point, pitch, ahead + turn, _orbitDistance);
            if (MathF.Abs(turn) < HidingAngle)
                seen -= 2;
            if (seen > most)
                (most, best) = (seen, turn);
        }
        _mouseOrbitingDestY = ahead + best;
    }
}
