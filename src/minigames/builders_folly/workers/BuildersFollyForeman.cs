/// <summary>Watches the workers from beside the board, and dances with whoever has delivered something.</summary>
public class BuildersFollyForeman : BehaviourBase
{
    private bool _isDancing;

    protected override void OnUpdate()
    {
        bool isDancing = BuildersFollyGame.instance.OrNull() is { GameState: BuildersFollyGame.EgameState.running } game
            && game.vazozorManager.activeVazozors.Exists(static worker => worker.state == BuildersFollyVazozor.EState.Celebrate);
        if (isDancing == _isDancing)
            return;
        _isDancing = isDancing;
        GetInChildren<Animator>()?.Play(isDancing ? "Dance" : "Stand");
    }
}
