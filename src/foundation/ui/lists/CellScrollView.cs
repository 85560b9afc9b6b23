/// <summary>A cell of a <see cref="CellScrollView{TItem, TContext}"/>.</summary>
public abstract class CellScrollCell<TItem, TContext> : BehaviourBase where TContext : class
{
    /// <summary>The place of the shown value in the data; -1 for none.</summary>
    public int DataIndex { get; internal set; } = -1;

    /// <summary>What all cells of the row share.</summary>
    public TContext? Context { get; internal set; }

    [NotYetUsed("Belongs to CellScrollView.")]
    public abstract void UpdateContent(TItem value);

    /// <param name="position">0 at the left end of the row, 1 at the right end.</param>
    public abstract void UpdatePosition(float position);
}

/// <summary>A row of cells that a <see cref="CellScroller"/> moves. There are only as many cells as fit into it.</summary>
[NotYetUsed("Only the prototype UI_Control_Carousel_Temp has such a row.")]
public abstract class CellScrollView<TItem, TContext> : BehaviourBase where TContext : class
{
    [Authored] protected CellScroller _scrollPositionController;

    /// <summary>Whether the first cell follows the last one.</summary>
    protected bool loop;
    protected readonly List<CellScrollCell<TItem, TContext>> cells = [];
    protected List<TItem> data = [];

    public TContext? Context { get; private set; }

    protected abstract CellScrollCell<TItem, TContext> CellTemplate { get; }

    protected void SetContext(TContext context) => Context = context;

    /// <summary>Shows the data again, for example after the selection has changed.</summary>
    protected void UpdateContents()
    {
        foreach (var cell in cells)
            cell.DataIndex = -1;
        UpdatePosition(_scrollPositionController.Position);
    }

    /// <summary>Moves the cells. A cell that leaves at one end comes back at the other with another value.</summary>
    protected void UpdatePosition(float position)
    {
        float distance = _scrollPositionController.CellDistance;
        int needed = (int)MathF.Ceiling(1 / distance) + 1;
        while (cells.Count < needed)
        {
            var made = CellTemplate.SceneObject.Copy(SceneObject, active: true).Get<CellScrollCell<TItem, TContext>>()!;
            made.Context = Context;
            cells.Add(made);
        }
        int first = (int)MathF.Ceiling(position - 0.5f / distance);
        for (int i = first; i < first + needed; i++)
        {
            var cell = cells[Modulo(i, needed)];
            int index = loop && data.Count > 0 ? Modulo(i, data.Count) : i;
            bool isShown = index >= 0 && index < data.Count;
            cell.SceneObject.SetActive(isShown);
            if (!isShown)
                continue;
            if (cell.DataIndex != index)
            {
                cell.DataIndex = index;
                cell.UpdateContent(data[index]);
            }
            cell.UpdatePosition(0.5f + (i - position) * distance);
        }
    }

    protected static int Modulo(int value, int count) => (value % count + count) % count;
}
