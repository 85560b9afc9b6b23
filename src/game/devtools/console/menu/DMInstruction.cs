namespace Kx.Debug;

/// <summary>A step in building a page of the <see cref="DebugMenu"/>: an element, or the beginning or end of a container.</summary>
public sealed class DMInstruction
{
    public const int CREATE = 1, GROUP = 2, UNGROUP = 3, SECTION = 4, UNSECTION = 5, COLLAPSE = 6, UNCOLLAPSE = 7;
    public const int HORIZONTAL = 1, VERTICAL = 2;
    public const int TEXT = 1, INPUT = 2, BUTTON = 3, TOGGLE = 4;

    public int action { get; init; }
    public int type { get; init; }
    public int direction { get; init; }
    public Action? onClick { get; init; }
    public Func<string>? sGetter { get; init; }
    public Action<string>? sSetter { get; init; }
    public Func<bool>? bGetter { get; init; }
    public Action<bool>? bSetter { get; init; }
    public string? text { get; init; }
    public string? title { get; init; }

    /// <summary>Whether a group that can be folded is open at first.</summary>
    public bool open { get; init; }

    public string? id { get; internal set; }

    /// <summary>The id of the container around it.</summary>
    public string? parentId { get; internal set; }

    public bool isParent => action != CREATE;
    public bool isParentEnd => action is UNGROUP or UNSECTION or UNCOLLAPSE;
}
