namespace Tamsel.Engine;

/// <summary>Takes pictures of the window's content, interface included.</summary>
public static class Capture
{
    /// <summary>The last frame that was drawn. After a wait for the end of the frame it is this one.</summary>
    public static Texture Window() => throw new NotImplementedException();

    /// <summary>Draws the frame once more, larger: 2 gives twice the width and height.</summary>
    public static Texture Window(int enlarged) => throw new NotImplementedException();
}
