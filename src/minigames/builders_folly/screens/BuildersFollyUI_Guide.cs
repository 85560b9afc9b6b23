using static BuildersFollyGame;

/// <summary>The foreman explains each step of a walkthrough, and a hand shows what to do.</summary>
public class BuildersFollyUI_Guide : BehaviourBase
{
    /// <summary>What the foreman says in a step.</summary>
    [Authored]
    public class Lesson
    {
        public EWalkthroughState step;
        [ChartDef("Localization")] public string text = "";

        /// <summary>The button or display that this is about.</summary>
        public Rect? target;

        /// <summary>The cells that the hand visits, by column and row. If there is a target too, it begins there.</summary>
        public int[] way = [];
    }

    private const float SecondsPerCell = 0.35f, Rest = 0.7f, Nod = 14;

    /// <summary>The hand points at this place of a button or display, so that it covers neither picture nor words.</summary>
    private static readonly Vector2 _pointedAt = new(0.95f, 0.2f);

    public BuildersFollyUIManager screens;
    public Label words;
    public Transform hand;

    /// <summary>Covers the screen while the player only reads, and leads on when it is pressed.</summary>
    public SceneObject reader;
    public SceneObject tapHint;
    public Lesson[] lessons = [];

    private readonly List<Vector3> _places = [];
    private Lesson? _lesson;
    private double _start;

    /// <summary>Whether the menu for breaks or a message was in front of the lesson in the last frame.</summary>
    private bool _wasCovered;

    public void Show(EWalkthroughState step)
    {
        _lesson = Array.Find(lessons, lesson => lesson.step == step);
        SceneObject.SetActive(_lesson is not null);
        bool isReading = _lesson is not null && IsReading(step);
        reader.SetActive(isReading);
        tapHint.SetActive(isReading);
        // Enter leads on, too.
        if (isReading)
            Focus.Select(reader);
        if (_lesson is null)
            return;
        words.Text = LocalizationChartData.GetString(_lesson.text);
        hand.SceneObject.SetActive(_lesson.target.Exists() || _lesson.way.Length > 0);
        _start = Clock.UnscaledTime;
        Point();
    }

    /// <summary>A break hides the lesson, and its end shows it again.</summary>
    protected override void OnEnable() => _wasCovered = true;

    protected override void OnUpdate()
    {
        Point();
        bool isCovered = CoreWindowManager.GetFocusedWindow().Exists();
        // Selects the reading area again, so that Enter goes on with the lesson. A gamepad would otherwise press something behind it.
        if (_wasCovered && !isCovered && reader.Active)
            Focus.Select(reader);
        _wasCovered = isCovered;
    }

    /// <summary>Nods at a single place, and wanders along several.</summary>
    private void Point()
    {
        if (_lesson is not { } lesson || !hand.SceneObject.ActiveSelf)
            return;
        _places.Clear();
        if (lesson.target.OrNull() is { } target)
            _places.Add(target.ToWorld(new Vector3(target.Area.At(_pointedAt), 0)));
        for (int i = 0; i + 1 < lesson.way.Length; i += 2)
            _places.Add(screens.OnScreen(new Vector3(lesson.way[i] + 0.5f, 0, -0.5f - lesson.way[i + 1])));
        float time = (float)(Clock.UnscaledTime - _start);
        if (_places.Count == 1)
        {
            hand.Position = _places[0];
            hand.LocalPosition += new Vector3(0, -Nod * MathF.Abs(MathF.Sin(time * 4)), 0);
            return;
        }
        float at = Math.Clamp((time % (Rest * 2 + SecondsPerCell * (_places.Count - 1)) - Rest) / SecondsPerCell, 0, _places.Count - 1.001f);
        hand.Position = Vector3.Lerp(_places[(int)at], _places[(int)at + 1], at % 1);
    }

    [Callable]
    public void BtnClicked_Continue() => BuildersFollyGame.instance.OrFail().TapWalkthrough();
}
