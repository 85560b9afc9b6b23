namespace Tamsel.Engine;

/// <summary>Takes pictures of the window's content, including the interface.</summary>
public static class Capture
{
    private static MovieRecorder? _film;

    /// <summary>Records the window from now on, without canvases on the screen itself. Null ends it.</summary>
    public static void Film(MovieRecorder? film) => _film = film;

    /// <summary>Called when everything is drawn that a film shows.</summary>
    internal static void TakeFilmFrame()
    {
        if (Gpu.IsReady && _film is not null)
            TakeFilmFrame(_film);
    }

    // A method of its own, because its callback would otherwise cost memory in each frame, also without a film.
    private static void TakeFilmFrame(MovieRecorder film)
    {
        if (film.TakeBuffer(Screen.PixelWidth, Screen.PixelHeight) is { } frame)
            ReadBacks.Start(ScreenPicture.Picture, frame.Pixels, () => film.Commit(frame), static () => { });
    }

    /// <summary>
    /// The last frame that was drawn. To get the current frame, wait for its end first. Black if there is no graphics device.
    /// </summary>
    public static Texture Window()
    {
        int width = Screen.PixelWidth, height = Screen.PixelHeight;
        var pixels = new byte[width * height * 4];
        if (Gpu.IsReady)
            ScreenPicture.Target.Read(0, 0, width, height, pixels);
        // Cameras may leave transparent pixels behind, but a window is never transparent.
        for (int i = 3; i < pixels.Length; i += 4)
            pixels[i] = 255;
        return Texture.FromPixels(pixels, width, height);
    }

    /// <summary>Draws the frame again in a larger size. 2 doubles width and height.</summary>
    public static Texture Window(int enlarged)
    {
        if (!Gpu.IsReady || enlarged <= 1)
            return Window();
        ScreenPicture.Enlarged = enlarged;
        try
        {
            Modules.Drawing.DrawAll();
            var target = ScreenPicture.Target;
            var pixels = new byte[target.Width * target.Height * 4];
            target.Read(0, 0, target.Width, target.Height, pixels);
            for (int i = 3; i < pixels.Length; i += 4)
                pixels[i] = 255;
            return Texture.FromPixels(pixels, target.Width, target.Height);
        }
        finally
        {
            ScreenPicture.Enlarged = 1;
        }
    }
}
