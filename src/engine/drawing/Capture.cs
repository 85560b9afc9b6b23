using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Takes pictures of the window's content, including the interface.</summary>
public static class Capture
{
    private static MovieRecorder? _film;
    private static Texture? _cursor;
    private static Vector2 _hotspot;

    /// <summary>Records the window from now on, without canvases on the screen itself. Null ends it.</summary>
    public static void Film(MovieRecorder? film) => _film = film;

    /// <summary>The cursor for films. The system draws the real one over the window, so films would have none.</summary>
    /// <param name="hotspot">The pixel that points at things, counted from the upper left corner.</param>
    public static void SetCursor(Texture? picture, Vector2 hotspot) => (_cursor, _hotspot) = (picture, hotspot);

    /// <summary>Called when everything is drawn that a film shows.</summary>
    internal static void TakeFilmFrame()
    {
        if (Gpu.IsReady && _film is not null)
            TakeFilmFrame(_film);
    }

    // A method of its own, because its callback would otherwise cost memory in each frame, also without a film.
    private static void TakeFilmFrame(MovieRecorder film)
    {
        if (film.TakeBuffer() is not { } frame)
            return;
        var target = RenderTarget.Take(film.Width, film.Height, depth: false);
        var area = ScreenPicture.Target.CopyInside(target.Target);
        var cursor = Cursor.IsShown ? _cursor.OrNull() : null;
        var place = area.Min + Mouse.Position / Screen.Size * area.Size + new Vector2(-_hotspot.X, _hotspot.Y);
        ReadBacks.Start(target, frame.Pixels, () =>
        {
            if (cursor.Exists())
                Paint(cursor, (int)place.X, (int)place.Y - cursor.Height, frame.Pixels, film.Width, film.Height);
            film.Commit(frame);
        }, static () => { });
        target.Return();
    }

    /// <summary>Draws a picture over the pixels of another one. Both begin with the lowest row.</summary>
    private static void Paint(Texture picture, int left, int bottom, byte[] pixels, int width, int height)
    {
        var from = picture.Pixels;
        for (int y = Math.Max(0, -bottom); y < Math.Min(picture.Height, height - bottom); y++)
        {
            for (int x = Math.Max(0, -left); x < Math.Min(picture.Width, width - left); x++)
            {
                var pixel = from.Slice((y * picture.Width + x) * 4, 4);
                var into = pixels.AsSpan(((bottom + y) * width + left + x) * 4, 3);
                for (int i = 0; i < into.Length; i++)
                    into[i] += (byte)((pixel[i] - into[i]) * pixel[3] / 255);
            }
        }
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
