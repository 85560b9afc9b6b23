namespace World_Challenge.Cinder_Encounter.Tug_Of_War;

/// <summary>The player pulls by pressing again and again, without a long pause.</summary>
public class SpeedTap : TugOfWar
{
    /// <summary>For how many seconds a press pulls.</summary>
    public float timeAddedPerTap = 0.5f;

    private float _currentTime;

    protected override void ChallengeUpdate()
    {
        _currentTime -= Clock.DeltaTime;
        if (WasPressed)
            _currentTime = timeAddedPerTap;
        base.ChallengeUpdate();
    }

    protected override void ProgressUpdate()
    {
        progressScaler += Clock.DeltaTime * (_currentTime >= 0 ? progressTimeScaler : -progressTimeScaler);
        base.ProgressUpdate();
    }
}
