/// <summary>A cutscene in which the player's creature walks to a place meanwhile.</summary>
public class MarketPortBackEntryCutscene : Cutscene
{
    [Authored] private Vector3 _playerEndPoint;

    /// <summary>How far from the place the creature stops.</summary>
    [Authored] private float _playerEndDistance = 3;

    protected override void PrePlay()
    {
        base.PrePlay();
        AvatarAutoMovement.OrNull()?.MoveToPoint(_playerEndPoint, new AvatarAutoMovementOptions { TargetEpsilon = _playerEndDistance });
    }
}

/// <summary>A cutscene that first shows how the player's creature walks to a place. Only then does the camera's flight begin.</summary>
[NotYetUsed("For films in which the player's creature walks. No film needs that yet.")]
public class TwoQueensCastleCutscene : Cutscene
{
    [Authored] private Vector3 _cameraFirstShotPosition, _cameraFirstShotRotation, _playerEndPoint;

    private bool _isPlayerAtTarget;

    protected override void PrePlay()
    {
        base.PrePlay();
        _isPlayerAtTarget = false;
        AvatarAutoMovement.OrNull()?.MoveToPoint(_playerEndPoint, () => _isPlayerAtTarget = true);
    }

    protected override IEnumerator Play()
    {
        Camera.OrNull()?.Transform.Pose = new Pose(_cameraFirstShotPosition, Rotations.FromAngles(_cameraFirstShotRotation));
        while (!_isPlayerAtTarget && !IsFinishCutsceneRequested)
            yield return null;
        yield return base.Play();
    }
}
