using System.Numerics;

namespace Tamsel.Ui.Tests;

/// <summary>Words are longer in other languages: every window must have room for them.</summary>
public class FitTests : UiTest
{
    [Theory]
    [InlineData(Language.English)]
    [InlineData(Language.French)]
    [InlineData(Language.German)]
    [InlineData(Language.Spanish)]
    [InlineData(Language.Portuguese)]
    public void Every_window_has_room_for_its_texts(Language language)
    {
        StartGame();
        CoreGlobalSettingsManager.coreInstance!.language = language;
        var canvas = new SceneObject("Canvas", null, rect: true);
        canvas.Add<Canvas>();
        canvas.Add<CanvasScaler>();
        string[] windows = [.. TypeRegistry.All.Where(type => type.IsAssignableTo(typeof(UI_Window)) && CoreWindowManager.HasBundle(type.Name)).Select(type => type.Name)];
        Assert.NotEmpty(windows);

        var faults = new List<string>();
        var corners = new Vector3[4];
        foreach (string window in windows)
        {
            var shown = Show(window, canvas);
            foreach (var label in shown.GetAllInChildren<Label>())
            {
                if (label.Text.Length == 0)
                    continue;
                if (!label.AutoSize && Excess(label) is { } excess)
                    faults.Add($"{label.Path}: \"{label.Text}\" needs {excess} more");
                label.Rect.GetCorners(corners);
                if (corners[0].X < -1 || corners[0].Y < -1 || corners[2].X > Screen.Width + 1 || corners[2].Y > Screen.Height + 1)
                    faults.Add($"{label.Path}: \"{label.Text}\" reaches out of the screen");
            }
            shown.DestroyNow();
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The window as content describes it, without the code that would fill it or close it.</summary>
    private SceneObject Show(string window, SceneObject canvas)
    {
        SceneObject? template = null;
        canvas.LoadBundledAsset<SceneObject>(CoreWindowManager.WindowBundles + window, loaded => template = loaded);
        Until(() => template.Exists(), what: window);
        var shown = template!.Copy(canvas, active: false);
        foreach (var behaviour in shown.GetAllInChildren<Behaviour>(inactive: true))
        {
            if (behaviour is not Graphic && behaviour.GetType().Assembly != typeof(Behaviour).Assembly)
                behaviour.DestroyNow();
        }
        shown.SetActive(true);
        Frames(3);
        return shown;
    }

    private static string? Excess(Label label)
    {
        var room = label.Rect.Size;
        var more = label.PreferredSize(label.Wraps ? room.X : float.PositiveInfinity) - room;
        // Letters may reach a little over their lines.
        return more.X > 1 ? $"{more.X:0} points to the side" : more.Y > label.FontSize * 0.4f ? $"{more.Y:0} points below" : null;
    }
}
