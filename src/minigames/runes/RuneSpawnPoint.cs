/// <summary>A place beside the rune board where a piece waits for the player.</summary>
[Authored]
public class RuneSpawnPoint
{
    /// <summary>From where new pieces come.</summary>
    public Transform spawnInPosition;
    public Transform spawnRestPosition;
    public float spawnInTime = 0.66f;
    public float resetTime = 1;

    [Runtime] public RuneGroup? RunePiece;

    /// <param name="piece">A new piece.</param>
    /// <param name="overrideTime">Seconds; below 0 for the usual time.</param>
    public void SpawnInRunePiece(RuneGroup piece, float overrideTime = -1)
    {
        RunePiece = piece;
        piece.Transform.Position = spawnInPosition.Position;
        piece.MovePieceTo(spawnRestPosition.Position, overrideTime < 0 ? spawnInTime : overrideTime, Ease.OutBounce);
    }

    /// <summary>Brings the piece back to its place, and gives it to the player again.</summary>
    public void ResetRunePiece(float overrideTime = -1)
    {
        if (!RunePiece.Exists())
            return;
        RunePiece.KillTweens();
        RunePiece.MovePieceTo(spawnRestPosition.Position, overrideTime < 0 ? resetTime : overrideTime, Ease.OutCubic);
        RunePiece.CanInteract = true;
    }

    public void Clear()
    {
        RunePiece.OrNull()?.SceneObject.Destroy();
        RunePiece = null;
    }
}
