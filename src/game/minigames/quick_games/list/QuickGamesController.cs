/// <summary>A game in the list.</summary>
[Authored]
public record QuickGameOffer
{
    /// <summary>The definition that names the template of the game. It is loaded only when the player chooses it.</summary>
    [ChartDef("BundleID")] public string game = "";

    /// <summary>Helps players who can't read yet.</summary>
    public Sprite? picture;
}

/// <summary>Something in the world that offers small games to play just for fun. Wins bring no likes, but count for the season.</summary>
public class QuickGamesController : NPCInteract
{
    private const float PictureWidth = 64;

    [Authored] private Transform _canvas;

    /// <summary>The parent of the buttons.</summary>
    [Authored] private Transform _list;

    /// <summary>The template of the buttons, which stands in the list.</summary>
    [Authored] private Button _button;

    [Authored] private List<QuickGameOffer> _quickGames = [];

    private readonly List<(string Game, Label Label)> _rows = [];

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
            string bundle = BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(_quickGames[i].game, true)!.BundleID;
            row.Name = bundle[(bundle.LastIndexOf('/') + 1)..];
            row.Find("Picture")!.Get<KxImage>()!.Sprite = _quickGames[i].picture;
            var label = row.GetInChildren<Label>(inactive: true)!;
            // The title stands beside the picture.
            var place = (Rect)label.Transform;
            place.SizeOffset -= new Vector2(PictureWidth, 0);
            place.AnchoredPosition += new Vector2(PictureWidth / 2, 0);
            _rows.Add((_quickGames[i].game, label));
        }
        _button.SceneObject.Destroy();
        _canvas.SceneObject.SetActive(false);
    }

    public override void PlayAudioAndFX()
    {
        base.PlayAudioAndFX();
        // The player may have chosen another language since the last time.
        foreach (var (game, label) in _rows)
            label.Text = TitleOf(game);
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
        if (_quickGames.FindLast(offer => TitleOf(offer.game) == title) is { } chosen)
        {
            QuickGamesBase.Start(chosen.game, SceneObject, pays: false, game =>
            {
                game.isForFun = true;
                game.SceneObject.Add<TmpGame>().Controller = this;
            });
        }
    }

    private static string TitleOf(string game) =>
        BundleIDChartData.GetDefWithDefID(game)?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";

    public void GameOver() { }
}
