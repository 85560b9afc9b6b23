/// <summary>Buttons and labels of Deruri Dure.</summary>
public class QueensDuelUIManager : BehaviourBase
{
    public SceneObject gameHUD;

    /// <summary>Offers the second throw.</summary>
    public SceneObject selectReRollScreen;

    /// <summary>Offers to compare the boards.</summary>
    public SceneObject attackScreen;
    public QueensDuelUI_ColumnScore[] playerColumnScores = [];
    public QueensDuelUI_ColumnScore[] opponentColumnScores = [];

    /// <summary>One over the place of each die, shown while the player keeps it.</summary>
    public QueensDuelUI_ColumnScore[] diceKeepers = [];

    /// <summary>How far a label stands beside the foot of its column.</summary>
    public float columnScoreOffset = 20;
    public QueensDuelAudio sounds;

    private QueensDuelGame _game = null!;

    public void Init(QueensDuelGame game)
    {
        _game = game;
        PlaceLabels();
        if (playerColumnScores[0].SceneObject.Active)
            sounds.attackButton.Play(sounds.SceneObject);
        gameHUD.SetActive(true);
        ShowSelectReRoll(false);
        ShowCompare(false);
        game.parlorManager.uiManager.ShowResults(false);
        foreach (var label in playerColumnScores.Concat(opponentColumnScores))
        {
            label.ShowWinIndicator(false);
            label.SceneObject.SetActive(false);
        }
        foreach (var keeper in diceKeepers)
            keeper.SceneObject.SetActive(false);
    }

    /// <summary>Keeps the labels in place when the window changes its shape.</summary>
    protected override void OnLateUpdate()
    {
        if (_game.Exists())
            PlaceLabels();
    }

    private void PlaceLabels()
    {
        var camera = _game.parlorManager.parlorCamera;
        var dice = _game.diceManager;
        for (int i = 0; i < diceKeepers.Length && i < dice.playerDice.Length; i++)
            diceKeepers[i].SetPosition(dice.playerDice[i].initialPosition, camera);
        var aside = new Vector3(columnScoreOffset, 0, 0);
        for (int i = 0; i < playerColumnScores.Length; i++)
        {
            playerColumnScores[i].SetPosition(dice.playerPlacementLocators[i].Row[0].Transform.Position + aside, camera);
            opponentColumnScores[i].SetPosition(dice.opponentPlacementLocators[i].Row[0].Transform.Position + aside, camera);
        }
    }

    public void Hide()
    {
        gameHUD.SetActive(false);
        ShowSelectReRoll(false);
        ShowCompare(false);
    }

    public void UpdateScores(bool inPlayer)
    {
        var labels = inPlayer ? playerColumnScores : opponentColumnScores;
        if (!inPlayer || !labels[0].SceneObject.Active)
            sounds.attackButton.Play(sounds.SceneObject);
        var columns = inPlayer ? _game.diceManager.playerPlacementLocators : _game.diceManager.opponentPlacementLocators;
        for (int i = 0; i < labels.Length; i++)
            labels[i].ShowScore($"{columns[i].columnScore}");
    }

    public void ShowSelectReRoll(bool inShow) => ParlorUIManager.Ask(selectReRollScreen, inShow);
    public void ShowCompare(bool inShow) => ParlorUIManager.Ask(attackScreen, inShow);

    /// <summary>Keys and a second finger reach the buttons also while the player drags a die. It must lie somewhere first.</summary>
    private bool HoldsDie => _game.diceManager.Selected.Exists();

    [Callable]
    public void BtnClicked_SelectReRoll()
    {
        if (HoldsDie)
            return;
        ShowSelectReRoll(false);
        _game.Shake();
    }

    [Callable]
    public void BtnClicked_Attack()
    {
        if (HoldsDie)
            return;
        ShowCompare(false);
        _game.Attack();
    }
}
