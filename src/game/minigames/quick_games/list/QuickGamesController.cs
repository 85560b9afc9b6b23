/// <summary>Something in the world that offers small games to play just for fun. Nobody hears of their results.</summary>
public class QuickGamesController : NPCInteract
{
    [Authored] private Transform _canvas;

    /// <summary>The parent of the buttons.</summary>
    [Authored] private Transform _list;

    /// <summary>The template of the buttons, which stands in the list.</summary>
    [Authored] private Button _button;
    [Authored] private List<QuickGamesBase> _quickGames = [];

    /// <summary>Tells the list when the game on the same object has gone.</summary>
    public class TmpGame : BehaviourBase
    {
        [Runtime] public QuickGamesController? Controller;

        protected override void OnDestroy() => Controller.OrNull()?.GameOver();
    }

    protected override void MStart()
    {
        base.MStart();
        for (int i = _quickGames.Count - 1; i >= 0; i--)
        {
            var row = _button.SceneObject.Copy(_list.SceneObject, active: true);
            row.Name = _quickGames[i].SceneObject.Name;
            row.GetInChildren<Label>(inactive: true)!.Text = _quickGames[i].Title;
        }
        _button.SceneObject.Destroy();
        _canvas.SceneObject.SetActive(false);
    }

    public override void PlayAudioAndFX()
    {
        base.PlayAudioAndFX();
        _canvas.SceneObject.SetActive(true);
        BackButtonHandler.Push(HideList);
        Focus.Select(_list.GetInChildren<Button>()?.SceneObject);
    }

    protected override void MOnDisable()
    {
        BackButtonHandler.Pop(HideList);
        base.MOnDisable();
    }

    [Callable]
    public void HideList()
    {
        BackButtonHandler.Pop(HideList);
        _canvas.SceneObject.SetActive(false);
    }

    /// <summary>Starts the game whose title stands on the selected button.</summary>
    [Callable]
    public void ButtonClicked()
    {
        string? title = Focus.Selected.OrNull()?.GetInChildren<Label>()?.Text;
        HideList();
        if (_quickGames.FindLast(game => game.Title == title).OrNull() is { } chosen)
            Play(chosen);
    }

    private void Play(QuickGamesBase template, bool isRepeated = false)
    {
        var game = template.SceneObject.Copy(SceneObject, active: true).Get<QuickGamesBase>()!;
        game.StartsAtOnce = isRepeated;
        game.PlayAgain = () => Play(template, isRepeated: true);
        game.SceneObject.Add<TmpGame>().Controller = this;
    }

    public void GameOver() { }
}
