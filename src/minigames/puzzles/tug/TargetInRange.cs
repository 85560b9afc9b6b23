namespace World_Challenge.Cinder_Encounter.Tug_Of_War;

/// <summary>The player pulls as long as a wandering mark lies in their zone. Each press throws the zone up, and it falls again.</summary>
public class TargetInRange : TugOfWar
{
    public Rect hUDTarget;

    /// <summary>How far the target and the zone get away from the middle.</summary>
    public float targetMoveRange = 140, zoneMoveRange = 115;

    /// <summary>How many seconds a move of the target takes, and how far it leads.</summary>
    public float targetMoveTimeMin = 1, targetMoveTimeMax = 2, targetNewPosMin = 30, targetNewPosMax = 50;
    public Rect hUDZone;
    public RigidBody hUDZoneRB;
    public float zoneClickPower = 1000;

    private float _currentTargetMoveTime, _targetMoveTime;
    private float _targetPosStart, _targetPosEnd;

    public override void OptionSelected(int inIdx)
    {
        base.OptionSelected(inIdx);
        ResetZone();
    }

    public override void StartGame()
    {
        ResetZone();
        base.StartGame();
    }

    private void ResetZone()
    {
        hUDZoneRB.Velocity = Vector3.Zero;
        Place(hUDZone, 0);
        Place(hUDTarget, 0);
        (_targetPosStart, _targetPosEnd, _currentTargetMoveTime) = (0, 0, 0);
    }

    private static void Place(Rect rect, float height) => rect.AnchoredPosition = rect.AnchoredPosition with { Y = height };

    protected override IEnumerator AtStartPoint()
    {
        _targetPosStart = _targetPosEnd = hUDTarget.AnchoredPosition.Y;
        hUDZoneRB.IsKinematic = false;
        yield return StartRoutine(base.AtStartPoint());
    }

    protected override void ChallengeUpdate()
    {
        _currentTargetMoveTime -= Clock.DeltaTime;
        if (_currentTargetMoveTime <= 0)
            ChooseNextMove();
        Place(hUDTarget, Maths.Lerp(_targetPosEnd, _targetPosStart, Maths.Clamp01(_currentTargetMoveTime / _targetMoveTime)));
        if (WasPressed)
            hUDZoneRB.Push(Vector3.UnitY * zoneClickPower);
        float height = hUDZone.AnchoredPosition.Y;
        if (MathF.Abs(height) >= zoneMoveRange)
        {
            Place(hUDZone, Math.Clamp(height, -zoneMoveRange, zoneMoveRange));
            hUDZoneRB.Velocity = Vector3.Zero;
        }
        base.ChallengeUpdate();
    }

    private void ChooseNextMove()
    {
        _targetMoveTime = _currentTargetMoveTime = Rng.Range(targetMoveTimeMin, targetMoveTimeMax);
        _targetPosStart = hUDTarget.AnchoredPosition.Y;
        _targetPosEnd = NextPlace(_targetPosStart, Rng.Range(targetNewPosMin, targetNewPosMax) * (Rng.Range(0, 2) == 0 ? -1 : 1), targetMoveRange);
    }

    /// <summary>A step that would lead out of the range goes the other way.</summary>
    public static float NextPlace(float start, float step, float range) => MathF.Abs(start + step) > range ? start - step : start + step;

    /// <summary>Whether the upper or the lower edge of a mark lies in the zone.</summary>
    public static bool IsInZone(float target, float targetSize, float zone, float zoneSize)
    {
        float most = zoneSize / 2;
        return MathF.Abs(target + targetSize / 2 - zone) <= most || MathF.Abs(target - targetSize / 2 - zone) <= most;
    }

    protected override void ProgressUpdate()
    {
        bool isIn = IsInZone(hUDTarget.AnchoredPosition.Y, hUDTarget.Size.Y, hUDZone.AnchoredPosition.Y, hUDZone.Size.Y);
        progressScaler += Clock.DeltaTime * (isIn ? progressTimeScaler : -progressTimeScaler);
        base.ProgressUpdate();
    }

    public override void ChallengeOver()
    {
        base.ChallengeOver();
        hUDZoneRB.IsKinematic = true;
    }
}
