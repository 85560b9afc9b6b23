// The spinner that shows while an icon loads.
public partial class IconManager
{
    private const float SpinnerFadeIn = 1;
    private const float FadeSeconds = 0.25f;
    private const float LargestSpinner = 64;

    /// <summary>The current frame of the spinner's animation. All spinners show the same one.</summary>
    private sealed class SpinnerFrame
    {
        private const int Side = 8;
        private const int Count = 37;

        private int _frame;

        /// <summary>
        /// Runs from 0 to 36 and starts again, so the last 27 of the grid's 64 cells are never
        /// shown.
        /// </summary>
        internal void Advance() => _frame = (_frame + 1) % Count;

        internal void ShowOn(TexturePicture image)
        {
            image.WindowSize = new Vector2(1f / Side);
            // Frames run from left to right and from the top row down, while positions count from
            // the bottom. Frame 10 is in column 2 of the second row: (2, 6) / 8 = (0.25, 0.75).
            image.WindowPosition = new Vector2(_frame % Side, Side - 1 - _frame / Side) / Side;
        }
    }

    private void ShowSpinner(IconManagerEntry entry)
    {
        var place = entry.ownerImage.Rect;
        var spinner = new SceneObject("Spiral", place.SceneObject.Parent, rect: true);
        spinner.Layer = place.SceneObject.Layer;
        ((Rect)spinner.Transform).Place = place.Place;
        // The spinner is a sibling of the image and copies its place. A layout on the parent must
        // not count it as one more element.
        spinner.Add<LayoutItem>(layout => layout.Ignore = true);
        var wheel = new SceneObject("Wheel", spinner, rect: true) { Layer = spinner.Layer };
        ((Rect)wheel.Transform).Size = new Vector2(Math.Clamp(MathF.Min(place.Size.X, place.Size.Y), 1, LargestSpinner));
        entry.spiralImage = wheel.Add<TexturePicture>(image =>
        {
            image.Texture = _spiralTexture;
            image.TakesPointer = false;
            image.Color = Color.White.WithAlpha(0);
        });
        _spinnerFrame.ShowOn(entry.spiralImage);
        entry.spiralImage.TweenAlpha(1, SpinnerFadeIn);
    }

    private static void HideSpinner(IconManagerEntry entry)
    {
        if (entry.spiralImage.OrNull() is not { } spinner)
            return;
        // Cleared before the fade, because Update calls this method in each frame and later calls
        // must return early. The fade destroys the spinner's outer object itself.
        entry.spiralImage = null;
        // Stops the fade-in, which could still be running and would work against the fade-out.
        Tweens.Kill(spinner);
        spinner.TweenAlpha(0, FadeSeconds).OnComplete(spinner.SceneObject.Parent!.Destroy);
        // Without an icon, the image would be a white box.
        if (entry.finishedDownloadAndSetup)
            FadeIn(entry.ownerImage);
    }

    private static void FadeIn(TexturePicture image)
    {
        // Render calls this for each new picture. An enabled image has already begun to fade in,
        // and starting again would keep it transparent.
        if (!image.Exists() || image.Enabled)
            return;
        image.Enabled = true;
        image.Color = image.Color.WithAlpha(0);
        image.TweenAlpha(1, FadeSeconds);
    }
}
