/// <summary>Digs where it doesn't steam, and takes what is there.</summary>
public class DiggingPlayer : QuickGamePlayer
{
    public override string Name => nameof(Digging);

    public override void Play(QuickGamesBase game, bool wins)
    {
        if (Clock.FrameCount % 4 != 0)
            return;
        var next = game.SceneObject.GetAllInChildren<DiggingCellController>()
            .Find(cell => wins ? cell.IsOpenable && !cell.IsOpen : cell.IsBomb && !cell.IsExposed);
        if (next.Exists())
            Hand.Press(next.ButtonObject);
    }
}
