/// <summary>The lines make room for the chat, or for the controls on touch screens. Otherwise one would hide the other.</summary>
public partial class UI_Window_DialogNode
{
    private const float Gap = 12, ScreenEdge = 28;

    /// <summary>What the quests at the right take. The lines leave it free if there is room enough.</summary>
    private const float QuestsWidth = 348;

    /// <summary>What the stick and the button for jumping take on touch screens, from the left and right edge.</summary>
    private const float StickWidth = 282, JumpWidth = 492;

    private const float NarrowestLine = 600;

    /// <summary>Long lines need a second row where they have less room than usual.</summary>
    private const float SecondRow = 24;

    private Vector2 _usualPlace, _usualSize;

    private void RememberPlace()
    {
        var line = (Rect)subtitlesGroup.Transform;
        (_usualPlace, _usualSize) = (line.AnchoredPosition, line.Size);
    }

    private void MakeRoom()
    {
        var (place, size) = (_usualPlace, _usualSize);
        var screen = ((Rect)Transform).Area;
        var (left, right) = (screen.Left, screen.Right);
        // On touch screens, the chat is at the top, and the controls are beside the line.
        if (CorePlatformManager.IsMobilePlatform())
            (left, right) = (left + StickWidth, right - JumpWidth);
        else if (CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true } chat)
            (left, right) = FreeBeside(((Rect)Transform).AreaOf(chat.Body), screen);
        if (right - left >= NarrowestLine && right - left < screen.Width)
        {
            size = new Vector2(MathF.Min(size.X, right - left), right - left < size.X ? size.Y + SecondRow : size.Y);
            place.X = Math.Clamp(0, left + size.X / 2 - screen.Center.X, right - size.X / 2 - screen.Center.X);
        }
        var line = (Rect)subtitlesGroup.Transform;
        if (line.AnchoredPosition != place)
            line.AnchoredPosition = place;
        if (line.Size != size)
            line.Size = size;
    }

    /// <summary>
    /// Where the lines have room from left to right: on the side of the chat that is wider, or on the whole screen if the chat is above them.
    /// </summary>
    private (float Left, float Right) FreeBeside(Area chat, Area screen)
    {
        if (chat.Bottom > screen.Bottom + _usualPlace.Y + _usualSize.Y)
            return (screen.Left, screen.Right);
        float left = chat.Right + Gap, right = screen.Right - QuestsWidth;
        if (right - left < NarrowestLine)
            right = screen.Right - ScreenEdge;
        return right - left >= chat.Left - screen.Left ? (left, right) : (screen.Left + ScreenEdge, chat.Left - Gap);
    }
}
