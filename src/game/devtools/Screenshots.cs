/// <summary>Saves pictures of the window for the developers' tools.</summary>
public static class Screenshots
{
    /// <summary>Saves a picture where the player's photos are.</summary>
    /// <param name="folder">A folder among the photos; empty for none.</param>
    /// <param name="name">The file's name, with ".png".</param>
    /// <param name="scale">How many pixels the picture has for each one of the window, along each side.</param>
    public static void Save(string folder, string name, int scale = 1)
    {
        string path = System.IO.Path.Combine(ScreenShotHandler.Folder, folder);
        Directory.CreateDirectory(path);
        string file = System.IO.Path.Combine(path, name);
        var picture = Capture.Window(scale);
        File.WriteAllBytes(file, picture.ToPng());
        picture.Destroy();
        Dbg.Log($"The picture is in \"{file}\".");
    }
}
