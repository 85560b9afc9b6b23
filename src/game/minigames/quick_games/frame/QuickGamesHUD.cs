/// <summary>The frame around a quick game: its camera, the words at both sides, the close button, and how it begins and ends.</summary>
public class QuickGamesHUD : ManagedBehaviour
{
    private const float LossSeconds = 0.66f, ResultSoundDelay = 0.35f;

    private static readonly Color _lossColor = new(1, 0.45f, 0.4f);
    private static readonly Color _gold = Color.FromPacked(0xFFD25EFF);
    private static readonly Color _silver = Color.FromPacked(0xD5DEEAFF);
    private static readonly Color _bronze = Color.FromPacked(0xE0A070FF);

    /// <summary>The template of the camera.</summary>
    [Authored] private SceneObject _rig;
    [Authored] private List<Label> _titles = [];
    [Authored] private List<Label> _goals = [];
    [Authored] private List<Label> _controls = [];

    /// <summary>The number that counts in this game, and what it is. Hidden until the game sets them.</summary>
    [Authored] private SceneObject _score;
    [Authored] private Label _scoreName;
    [Authored] private Label _scoreValue;

    /// <summary>How much of the game is still to come. Hidden until the game sets it.</summary>
    [Authored] private Label _scoreRest;

    /// <summary>What the number counts, as a picture. Only for games that have one.</summary>
    [Authored] private Picture _scorePicture;

    [Authored] private QuickGamesAudio _sounds;
    [Authored] private SceneObject _start;
    [Authored] private SceneObject _playButton;
    [Authored] private Picture _howTo;

    /// <summary>Says how to play without a mouse. Only for games that are made for one.</summary>
    [Authored] private SceneObject _withoutMouse;
    [Authored] private SceneObject _won;
    [Authored] private SceneObject _lost;

    /// <summary>Gold, silver or bronze. Hidden for games without them.</summary>
    [Authored] private Label _tier;

    /// <summary>The cup for a win, in the colour of the tier.</summary>
    [Authored] private Picture _cup;

    /// <summary>The prize for a win. Hidden until the server has answered.</summary>
    [Authored] private SceneObject _prize;
    [Authored] private Label _prizeCount;

    /// <summary>Cells for the things that the player has found in the game. Hidden until the server has given them.</summary>
    [Authored] private List<UI_ShopPriceEntry> _finds = [];

    /// <summary>More words about a win, such as the player's best time. Hidden until the game sets it.</summary>
    [Authored] private Label _result;

    /// <summary>Shown instead of the prize if the player has reached the day's limit.</summary>
    [Authored] private SceneObject _noPrize;

    /// <summary>Shown instead of the prize while there is no connection.</summary>
    [Authored] private SceneObject _latePrize;
    [Authored] private SceneObject _answers;
    [Authored] private SceneObject _againButton;
    [Authored] private SceneObject _doneButton;

    private QuickGamesBase? _game;
    private Color? _scoreColor;
    private bool _isAnswered;
    private int _shownFinds;

    /// <summary>
    /// The game's button that was selected last. Arrow keys and gamepads come back to it after a click that selects nothing, and after a message
    /// with buttons of its own.
    /// </summary>
    private SceneObject? _selected;
    private bool _isCovered;

    /// <summary>False in games for fun, and as soon as the server says that the player gets no more likes today.</summary>
    private bool BringsLikes => _game!.giveReward && !_noPrize.ActiveSelf;

    public SceneObject bg { get; private set; } = null!;
    public SceneObject fg { get; private set; } = null!;
    public SceneObject quickGamesRoot { get; private set; } = null!;
    public Camera quickGamesCamera { get; private set; } = null!;

    protected override void UAwake()
    {
        base.UAwake();
        quickGamesRoot = _rig.Copy(SceneObject, active: true);
        quickGamesCamera = quickGamesRoot.Find("QuickGamesCamera")!.Get<Camera>()!;
        bg = SceneObject.Find("Canvas-1")!;
        fg = SceneObject.Find("Canvas-3")!;
        foreach (var side in new[] { bg, fg })
        {
            var canvas = side.Get<Canvas>()!;
            (canvas.Camera, canvas.PlaneDistance) = (quickGamesCamera, 1);
        }
        this.Listen<MinigamePrizeGiven>(ShowPrize);
        this.Listen<ControlDeviceChangedMessage>(_ => ShowControls());
    }

    public void Init(QuickGamesBase game)
    {
        _game = game;
        ShowTitle(game.Title);
        foreach (var label in _goals)
            label.Text = game.inGameInstructionsText.ToString();
        ShowControls();
        // The music starts with the next frame.
        if (game.music.eventRef.Length > 0)
            _sounds.music.audioInfo = game.music;
        _howTo.Sprite = game.howTo.OrNull();
        _howTo.SceneObject.SetActive(game.howTo.Exists());
        _scorePicture.Sprite = game.scorePicture.OrNull();
        _scorePicture.SceneObject.SetActive(game.scorePicture.Exists());
    }

    private void ShowControls()
    {
        foreach (var label in _controls)
            label.Text = _game!.Controls;
        // With a gamepad, the controls already say so.
        _withoutMouse.SetActive(_game!.Get<KeyPointer>().Exists() && !ControlHint.ShowsGamepad);
    }

    public void ShowTitle(string title)
    {
        foreach (var label in _titles)
            label.Text = title;
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        BackButtonHandler.Push(BtnClicked_Close);
        Focus.MovedFromNothing += SelectAgain;
    }

    protected override void MOnDisable()
    {
        Focus.MovedFromNothing -= SelectAgain;
        BackButtonHandler.Pop(BtnClicked_Close);
        base.MOnDisable();
    }

    /// <summary>A message that closes leaves nothing selected. Without this, keys and gamepads could press nothing in the game afterwards.</summary>
    protected override void MUpdate()
    {
        base.MUpdate();
        bool wasCovered = _isCovered;
        _isCovered = CoreWindowManager.IsPopupInFront;
        if (_isCovered)
            return;
        if (wasCovered && !Focus.Selected.Exists() && _selected.OrNull() is { Active: true } button)
            Focus.Select(button);
        if (_game.OrNull() is { } game && Focus.Selected.OrNull()?.IsBelowOrSame(game.SceneObject) == true)
            _selected = Focus.Selected;
    }

    /// <summary>A click beside the game's buttons selects nothing. The next arrow key leads back to the last one.</summary>
    private void SelectAgain()
    {
        if (!CoreWindowManager.GetFocusedWindow().Exists() && _selected.OrNull() is { Active: true } button)
            Focus.SelectByKeys(button);
    }

    /// <summary>Selects a button that has just appeared, or nothing.</summary>
    private void SelectButton(SceneObject? button)
    {
        // A press that was still meant for the world or the game must not close the rules or the result.
        if (button.Exists())
            KxButton.IgnoreHastyPresses();
        _selected = button;
        if (!CoreWindowManager.IsPopupInFront)
            Focus.Select(button);
    }

    public void SetScore(string name, string value)
    {
        _score.SetActive(true);
        if (_scoreName.Text != name)
            _scoreName.Text = name;
        if (_scoreValue.Text != value)
            _scoreValue.Text = value;
    }

    /// <summary>Shows points, and what they are good for: at first for a win, and then for a better prize.</summary>
    /// <param name="steps">The points for bronze, silver and gold.</param>
    public void SetPoints(string name, int points, params int[] steps)
    {
        int next = Array.Find(steps, step => points < step);
        if (points < steps[0])
            SetScore(name, $"{points} / {steps[0]}");
        else if (next > 0 && BringsLikes)
            SetScore(LocalizationChartData.GetString(LocalizationDefDefines.GAMES_MORELIKES), $"{points} / {next}");
        else
            SetScore(name, $"{points}");
    }

    /// <summary>Shows how many things are still to come, so that players know how long the game goes on.</summary>
    /// <param name="textDefId">The text. {0} in it stands for the number.</param>
    public void SetRest(string textDefId, int count)
    {
        _scoreRest.Text = LocalizationChartData.Format(textDefId, count);
        _scoreRest.SceneObject.SetActive(true);
    }

    /// <summary>Draws the player's attention to the number, because something was lost.</summary>
    /// <param name="jump">How much the number grows for a moment.</param>
    public void ShowLoss(float jump = 0.6f)
    {
        _scoreColor ??= _scoreValue.Color;
        Tweens.Kill(_scoreValue);
        _scoreValue.Color = _lossColor;
        _scoreValue.TweenColor(_scoreColor.Value, LossSeconds).Eased(Ease.InSine);
        _scoreValue.Transform.PunchScale(new Vector3(jump), LossSeconds, vibrato: 3, elasticity: 0.25f);
        _scorePicture.Transform.ShakeRotation(new Vector3(0, 0, 5), LossSeconds, vibrato: 50);
    }

    /// <summary>Writes what a reward consists of, such as "Embers x 12".</summary>
    [NotYetUsed("For results in words.")]
    public static void MakeResults(QuickGamesBase.QuickGameReward reward, Label text)
    {
        if (reward.winIngredientDefId.Length == 0)
        {
            text.Text = $"{LocalizationChartData.GetString(LocalizationDefDefines.GAMES_EMBERS)} x {reward.embers}";
            return;
        }
        // Names of definitions may begin with the group that they belong to.
        string name = CraftableItemChartData.GetDefWithDefID(reward.winIngredientDefId)!.defName;
        text.Text = $"{name[(name.IndexOf('/') + 1)..]} x {reward.winIngreientAwardAmmount}";
    }

    /// <summary>Says what to do, and waits until the player wants to play or closes the game.</summary>
    public IEnumerator ShowStart()
    {
        if (_game!.StartsAtOnce)
        {
            // The game may still be setting itself up.
            yield return null;
            _game.ReportStart();
            yield break;
        }
        _isAnswered = false;
        _start.SetActive(true);
        SelectButton(_playButton);
        while (!_isAnswered && _game.QuickGamesState == QuickGamesBase.EQuickGamesState.INTRO)
        {
            // The rules above the button say that this key plays the game. Players expect that it also begins it.
            if (GameKeys.TakesKeys && Keyboard.WasPressed(Key.Space))
                _playButton.Get<TamselButton>()!.OnSubmit();
            yield return null;
        }
        _start.SetActive(false);
        SelectButton(null);
        if (_game.QuickGamesState == QuickGamesBase.EQuickGamesState.INTRO)
            _game.ReportStart();
    }

    /// <summary>Says how the game has ended, and waits until the player has seen it.</summary>
    /// <param name="after">In seconds. Until then the player sees the last moment of the game.</param>
    public IEnumerator ShowEnd(float after)
    {
        bool isWon = _game!.QuickGamesResults == QuickGamesBase.EQuickGamesResults.WIN;
        _sounds.music.Stop();
        // The last catch or hit is heard first.
        Tweens.Call(ResultSoundDelay, (isWon ? _sounds.stingerWin : _sounds.stingerLose).Play, this);
        yield return Wait.Seconds(after);
        _isAnswered = false;
        _won.SetActive(isWon);
        _lost.SetActive(!isWon);
        _againButton.SetActive(_game.PlayAgain is not null);
        _answers.SetActive(true);
        SelectButton(_game.PlayAgain is null ? _doneButton : _againButton);
        while (!_isAnswered)
            yield return null;
        foreach (var panel in new[] { _won, _lost, _answers })
            panel.SetActive(false);
    }

    /// <summary>Tells the server of a win, or of what the player has collected in a game that is lost or was closed.</summary>
    internal void Report()
    {
        var game = _game!;
        bool isWon = game.QuickGamesResults == QuickGamesBase.EQuickGamesResults.WIN;
        if (game.gameDefId.Length == 0 || !(isWon ? game.giveReward || game.isForFun : game.giveReward && game.KeepsCollected))
            return;
        _latePrize.SetActive(BringsLikes && !WorldReport.IsPossible);
        // The prize of a chest is no tier. The server would take it for gold.
        int tier = game.QuickGameRewardTier <= QuickGamesBase.EQuickGameRewardTier.GOLD ? (int)game.QuickGameRewardTier : 0;
        if (isWon)
            ShowTier(game);
        else
            tier = MinigameProgressRequest.NotWon;
        tier = game.giveReward ? tier : MinigameProgressRequest.ForFun(tier);
        GameReport.End(game.gameDefId, tier, game.Finds, game.GameReward.embers, game.IsClosed);
    }

    /// <summary>Some games are won with bronze, silver or gold.</summary>
    private void ShowTier(QuickGamesBase game)
    {
        if (BundleIDChartData.GetDefComponentWithDefID<QuickGameDefComponent>(game.gameDefId) is not { hasTiers: true })
            return;
        (string Text, Color Color)? tier = game.QuickGameRewardTier switch
        {
            QuickGamesBase.EQuickGameRewardTier.GOLD => (LocalizationDefDefines.GAMES_GOLD, _gold),
            QuickGamesBase.EQuickGameRewardTier.SILVER => (LocalizationDefDefines.GAMES_SILVER, _silver),
            QuickGamesBase.EQuickGameRewardTier.BRONZE => (LocalizationDefDefines.GAMES_BRONZE, _bronze),
            _ => null,
        };
        _tier.SceneObject.SetActive(tier is not null);
        if (tier is { } known)
            (_tier.Text, _tier.Color, _cup.Color) = (LocalizationChartData.GetString(known.Text), known.Color, known.Color);
    }

    /// <summary>The prize comes from the server, perhaps only after the panel has opened.</summary>
    private void ShowPrize(MinigamePrizeGiven prize)
    {
        if (_game.OrNull() is not { giveReward: true } game || game.ReportedName != prize.PrizeIndex2)
            return;
        if (prize.ItemDefId != CraftableItemDefDefines.CURRENCY_LIKE)
        {
            if (_shownFinds < _finds.Count)
            {
                _finds[_shownFinds].ShowGain(prize.ItemDefId, prize.ItemCount);
                _finds[_shownFinds++].SceneObject.SetActive(true);
            }
            return;
        }
        _prizeCount.Text = "+" + NumberText.Write(prize.ItemCount);
        _prize.SetActive(prize.ItemCount > 0);
        _noPrize.SetActive(prize.ItemCount == 0);
        _latePrize.SetActive(false);
    }

    /// <summary>Adds a line to what the player reads after a win.</summary>
    public void SetResult(string text)
    {
        _result.Text = text;
        _result.SceneObject.SetActive(true);
    }

    /// <summary>Goes on with other music, unless it plays already.</summary>
    public void PlayMusic(TamselAudioInfo music)
    {
        if (_sounds.music.audioInfo.eventRef == music.eventRef)
            return;
        _sounds.music.Stop();
        _sounds.music.audioInfo = music;
        _sounds.music.Play();
    }

    /// <summary>Games with music of their own call this.</summary>
    public void StopMusic() => _sounds.music.Stop();

    [Callable]
    public void BtnClicked_Play() => _isAnswered = true;

    [Callable]
    public void BtnClicked_Done() => _isAnswered = true;

    [Callable]
    public void BtnClicked_Again()
    {
        if (!_isAnswered)
            _game!.IsRepeated = true;
        _isAnswered = true;
    }

    [Callable]
    public void BtnClicked_Close()
    {
        _isAnswered = true;
        _game.OrNull()?.Close();
    }
}
