/// <summary>The colours that a code can contain. Each level allows some of them. Sent as their numbers.</summary>
[Flags]
public enum CodeColor
{
    None = 0,
    Red = 1,
    Yellow = 2,
    Blue = 4,
    Green = 8,
    Orange = 16,
    Purple = 32,
    Cyan = 64,
    Pink = 128,
    Brown = 256,
}
