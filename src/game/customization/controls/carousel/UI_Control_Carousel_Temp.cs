/// <summary>A prototype for developers: the carousel with some numbers.</summary>
[NotYetUsed("Only a sample. ./look CarouselSample --live shows it.")]
public class UI_Control_Carousel_Temp : BehaviourBase
{
    private const int MostNumbers = 5;

    [Authored] private CarouselScrollView_Temp _scrollView;
    [Authored] private KxTextLabel _currentlySelectedText;
    [Authored] private TamselButton _leftArrowBtn;
    [Authored] private TamselButton _rightArrowBtn;

    private bool _isSetup, _paddingNeeded;
    /// <summary>
    /// The length of the row with its empty cells.
    /// </summary>
    private int _count;

    protected override void OnEnable()
    {
        // Stays false until the routine has waited to its end, so a setup that was cut short
        // starts again.
        if (!_isSetup)
            StartRoutine(Setup());
    }

    private IEnumerator Setup()
    {
        _scrollView.OnSelectedIndexChanged(HandleSelectedIndexChanged);
        var numbers = Enumerable.Range(0, Rng.Range(1, MostNumbers + 1)).ToList();
        _paddingNeeded = numbers.Count < MostNumbers;
        // Two empty cells at each end let the first and last numbers reach the middle. Three
        // numbers become -1, -1, 0, 1, 2, -1, -1, a count of 7.
        if (_paddingNeeded)
            numbers = [-1, -1, .. numbers, -1, -1];
        _count = numbers.Count;
        // UpdateSelection does nothing while there is no context, so the first selection would be
        // lost.
        while (_scrollView.Context is null)
            yield return null;
        _isSetup = true;
        _scrollView.UpdateData(numbers, _paddingNeeded);
        // In a row with empty cells, place 0 is moved to place 2, the first number.
        _scrollView.UpdateSelection(0, 0);
    }

    public void HandleSelectedIndexChanged(int index)
    {
        // Takes the empty cells out again. With a count of 7, place 2 gives 1 / 3 and turns the
        // left arrow off, and place 4 gives 3 / 3 and turns the right one off. A full row goes
        // round, so both arrows stay on.
        _currentlySelectedText.Text = _paddingNeeded ? $"{index - 1} / {_count - 4}" : $"{index + 1} / {_count}";
        _leftArrowBtn.Interactable = !_paddingNeeded || index > 2;
        _rightArrowBtn.Interactable = !_paddingNeeded || index < _count - 3;
    }

    [Callable] public void BtnClicked_LeftArrow() => _scrollView.SelectPrevCell();
    [Callable] public void BtnClicked_RightArrow() => _scrollView.SelectNextCell();
}
