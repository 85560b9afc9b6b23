/// <summary>What the cells of the carousel share.</summary>
public class CarouselScrollContext_Temp
{
    private int selectedIndex = -1;

    public Action<CarouselScrollCell_Temp>? OnPressedCell;
    public Action<int>? OnSelectedIndexChanged;

    public int SelectedIndex
    {
        get => selectedIndex;
        set
        {
            if (selectedIndex == value)
                return;
            selectedIndex = value;
            OnSelectedIndexChanged?.Invoke(value);
        }
    }
}

/// <summary>A row of numbers of which one is selected. Negative numbers are empty cells, which fill the room at the ends of a short row.</summary>
[NotYetUsed("Belongs to the prototype UI_Control_Carousel_Temp.")]
public class CarouselScrollView_Temp : CellScrollView<int, CarouselScrollContext_Temp>
{
    private const float ScrollSeconds = 0.15f;
    private const int Fillers = 2;

    [Authored] private CarouselScrollCell_Temp _cellTemplate;

    private Action<int>? onSelectedIndexChanged;
    private int _paddingCells;

    protected override CellScrollCell<int, CarouselScrollContext_Temp> CellTemplate => _cellTemplate;

    protected override void OnCreate()
    {
        _scrollPositionController.Setup(UpdatePosition, HandleItemSelected);
        SetContext(new CarouselScrollContext_Temp
        {
            OnPressedCell = OnPressedCell,
            OnSelectedIndexChanged = index => onSelectedIndexChanged?.Invoke(index),
        });
    }

    public void OnSelectedIndexChanged(Action<int> callback) => onSelectedIndexChanged = callback;

    /// <param name="inData">The numbers, with the empty cells.</param>
    /// <param name="inPaddingNeeded">Whether the row has empty cells at its ends. Otherwise it has no ends.</param>
    public void UpdateData(List<int> inData, bool inPaddingNeeded)
    {
        loop = !inPaddingNeeded;
        _scrollPositionController.movement = inPaddingNeeded ? CellScroller.Movement.Elastic : CellScroller.Movement.Unrestricted;
        _paddingCells = inPaddingNeeded ? Fillers : 0;
        data = inData;
        _scrollPositionController.SetCells(data.Count, _paddingCells);
        UpdateContents();
    }

    /// <summary>Selects a cell, or the next one that is not empty.</summary>
    /// <param name="index">The place in the data. Beyond the ends, it is the last cell there, or one from the other end.</param>
    /// <param name="direction">Where to go on from an empty cell. 0 for the direction of the change.</param>
    public void UpdateSelection(int index, int direction)
    {
        if (Context is not { } context)
            return;
        if (direction == 0)
            direction = index < context.SelectedIndex ? -1 : 1;
        // Without any number, there is nothing to select.
        for (int tries = 0; tries <= data.Count; tries++)
        {
            if (data.Count > 0 && (index < _paddingCells || index >= data.Count - _paddingCells))
                index = loop ? Modulo(index, data.Count) : Math.Clamp(index, _paddingCells, Math.Max(data.Count - _paddingCells - 1, _paddingCells));
            if (index >= 0 && index < data.Count && CarouselScrollCell_Temp.CanBeSelected(data[index]))
            {
                _scrollPositionController.ScrollTo(index, ScrollSeconds);
                HandleItemSelected(index);
                return;
            }
            index += direction;
        }
    }

    public void SelectNextCell() => UpdateSelection(Context!.SelectedIndex + 1, 0);
    public void SelectPrevCell() => UpdateSelection(Context!.SelectedIndex - 1, 0);

    public void HandleItemSelected(int index)
    {
        Context!.SelectedIndex = index;
        UpdateContents();
    }

    public void OnPressedCell(CarouselScrollCell_Temp cell) => UpdateSelection(cell.DataIndex, 0);
}

/// <summary>One number of the carousel.</summary>
public class CarouselScrollCell_Temp : CellScrollCell<int, CarouselScrollContext_Temp>
{
    [Authored] private KxTextLabel _text;
    [Authored] private TamselButton _button;

    /// <summary>The size for each place, from the left end to the right end.</summary>
    [Authored] private Curve _scaleAnimCurve;

    /// <summary>The place in the row, as a share of its width.</summary>
    [Authored] private Curve _posAnimCurve;

    private int _itemData = -1;
    private float currentPosition;

    public bool IsSelectable => CanBeSelected(_itemData);

    internal static bool CanBeSelected(int value) => value >= 0;

    protected override void OnEnable() => UpdatePosition(currentPosition);

    public override void UpdateContent(int value)
    {
        _itemData = value;
        _text.SceneObject.SetActive(IsSelectable);
        _text.Text = $"{value}";
        _button.Interactable = IsSelectable;
        if (Context is not null)
            _button.SetIsOnNoNotify(Context.SelectedIndex == DataIndex);
    }

    public override void UpdatePosition(float position)
    {
        currentPosition = position;
        Transform.LocalScale = new Vector3(_scaleAnimCurve.Evaluate(position));
        Rect.AnchorMin = Rect.AnchorMax = new Vector2(_posAnimCurve.Evaluate(position), 0.5f);
    }

    [Callable] public void OnPressedCell() => Context?.OnPressedCell?.Invoke(this);
}
