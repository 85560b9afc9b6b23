using Pitch = PianoSong.Pitch;

/// <summary>
/// Notes roll down to the four keys of a piano. A note counts while exactly its key is held, and the sooner the better. Players win if they
/// have filled the meter by the end of the song.
/// </summary>
public class PianoController : QuickGamesBase
{
    private const int PointsForSilver = 1600, PointsForGold = 2400;

    [Authored] private PianoRollController _pianoRollController;
    [Authored] private PianoKeyboardController _keyboardController;
    [Authored] private Label _popupText;
    [Authored] private Rect _meter;
    [Authored] private Rect _meterLevel;

    // What the player reads after a note, from the best rating to the worst.
    [Authored] private LocalizedText _perfectMessage, _greatMessage, _goodMessage, _mehMessage, _failureMessage;
    [Authored] private TamselAudioInfo? _failureSound;

    /// <summary>How long a message takes to fade, in seconds.</summary>
    public float popupTime = 0.5f;

    /// <summary>The score that fills the meter.</summary>
    public int targetScore = 1000;

    private Color _popupColor;

    public int score { get; private set; }
    public bool isPlaying { get; private set; }
    public override bool HasReachedGoal => score >= targetScore;

    protected override void MStart()
    {
        base.MStart();
        _popupColor = _popupText.Color;
        _popupText.Text = "";
        _pianoRollController.SetUp(CreateSong());
        _keyboardController.SetUp(this);
        UpdateUI();
    }

    /// <summary>The song of the game: thirty-two notes, one on each beat.</summary>
    public static PianoSong CreateSong()
    {
        var song = new PianoSong(beatUnit: 4, beatsPerBar: 4, numBars: 8, bpm: 160);
        Pitch[][] melodies = [[Pitch.A, Pitch.C, Pitch.E, Pitch.G], [Pitch.E, Pitch.C, Pitch.G, Pitch.A]];
        int[][] lanes = [[0, 1, 2, 3], [2, 1, 3, 0], [2, 1, 3, 0], [2, 1, 3, 0], [0, 1, 2, 3], [0, 1, 2, 3], [2, 1, 2, 1], [2, 3, 0, 1]];
        for (int bar = 1; bar <= song.bars.Length; bar++)
        {
            var melody = melodies[bar is 1 or 6 ? 0 : 1];
            for (int beat = 1; beat <= song.beats_per_bar; beat++)
                song.Add(bar, beat, melody[beat - 1], 1, lanes[bar - 1][beat - 1]);
        }
        return song;
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        _quickGamesHUD.StopMusic();
        yield return Wait.Seconds(0.5f);
        isPlaying = true;
        yield return base.ShowIntro();
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _keyboardController.UpdateInput();
        _pianoRollController.QuickGameUpdate();
        if (!_keyboardController.Judge(_pianoRollController.Beats))
            return;
        QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    /// <param name="quality">From 0 for the best to 3.</param>
    public void NoteSuccess(int quality)
    {
        score += 100 - 30 * quality;
        UpdateUI();
        var message = quality switch { 0 => _perfectMessage, 1 => _greatMessage, 2 => _goodMessage, _ => _mehMessage };
        PopupMessage(message.ToString());
    }

    public void NoteFailure()
    {
        score = Math.Max(0, score - 50);
        UpdateUI();
        _failureSound?.Play(SceneObject);
        PopupMessage(_failureMessage.ToString());
    }

    public void UpdateUI()
    {
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.PIANO_APPLAUSE), $"{score}");
        _meterLevel.Height = _meter.Height * Math.Min(1, (float)score / targetScore);
    }

    private void PopupMessage(string message)
    {
        Tweens.Kill(_popupText);
        (_popupText.Text, _popupText.Color) = (message, _popupColor);
        _popupText.TweenAlpha(0, popupTime).Eased(Ease.Linear);
    }

    protected override IEnumerator ShowResults()
    {
        _keyboardController.ReleaseAll();
        QuickGameRewardTier = score >= PointsForGold ? EQuickGameRewardTier.GOLD
            : score >= PointsForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
