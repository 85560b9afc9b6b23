/// <summary>One place in a <see cref="MazeController"/>. Its sides are numbered: 1 above, 2 right, 3 below, 4 left.</summary>
public class MazeCellController : BehaviourBase
{
    public Color startColor, destinationColor;

    [Authored] private SceneObject _signHolder;
    [Authored] private Graphic _image;

    /// <summary>The pictures of the closed and the open sides, in the order of the sides.</summary>
    [Authored] private List<SceneObject> _closed, _open;

    /// <summary>Shown once the player has been here.</summary>
    [Authored] private SceneObject _footprints;

    private readonly bool[] _isOpen = new bool[4];

    /// <summary>The cells that can be reached from here, while the maze is being made.</summary>
    public MazeController.MazeChunk? Chunk { get; set; }

    public bool CanExit(int direction) => direction is >= 1 and <= 4 && _isOpen[direction - 1];

    public bool CanEnter(int direction) => CanExit(direction);

    public void SetConnection(int direction, bool value)
    {
        if (direction is < 1 or > 4)
            return;
        _isOpen[direction - 1] = value;
        _closed[direction - 1].SetActive(!value);
        _open[direction - 1].SetActive(value);
    }

    public void MakeStart() => ShowSign(startColor);

    public void MakeDestination() => ShowSign(destinationColor);

    private void ShowSign(Color color)
    {
        _signHolder.SetActive(true);
        _image.Color = color;
    }

    public void ShowFootprints(Vector2 way)
    {
        _footprints.Transform.LocalAngles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) / Maths.ToRadians);
        _footprints.SetActive(true);
    }
}
