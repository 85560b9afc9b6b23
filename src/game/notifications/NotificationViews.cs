using Kx.Waiters;

/// <summary>Shared code of the windows and rows that show notifications.</summary>
internal static class NotificationViews
{
    /// <summary>True while the player films in the photo mode. Such films show only the world, so notifications wait for their end.</summary>
    public static bool IsInFilm => VideoRecorderManager.instance.OrNull() is { HidesWindows: true };

    /// <summary>Calls an action with a window. Loads the window first if necessary, and waits for the end of a cutscene.</summary>
    public static void Tell<T>(Action<T> tell) where T : UI_Window
    {
        string id = CoreWindowManager.GetTypeName(typeof(T));
        if (IsCutsceneActive())
            WaitController.DoAfter(static () => !IsCutsceneActive(), () => Tell(tell));
        else if (Opened<T>().OrNull() is { } window)
            tell(window);
        else if (CoreWindowManager.ExistsOrIsLoading(id))
            WaitController.DoAfter(() => Opened<T>().Exists() || !CoreWindowManager.ExistsOrIsLoading(id), () =>
            {
                if (Opened<T>().OrNull() is { } loaded)
                    tell(loaded);
            });
        else if (CoreLoadingManager.IsLoading)
            WaitController.DoAfter(static () => !CoreLoadingManager.IsLoading, () => Tell(tell));
        else if (CoreWindowManager.HasBundle(id))
            CoreWindowManager.OpenQuietly(tell);
    }

    private static bool IsCutsceneActive() => CinematicManager.instance.OrFail().IsCutsceneActive;

    /// <summary>The window, if it is open. The manager knows a window already one frame before it opens.</summary>
    private static T? Opened<T>() where T : UI_Window =>
        CoreWindowManager.GetWindow<T>().OrNull() is { CurrentState: not UI_Window.WindowState.Closed } window ? window : null;

    /// <summary>Shows the picture of a notification: the one of its definition, or its own.</summary>
    /// <param name="isShown">Whether the view still shows this notification. Called when the picture has loaded.</param>
    public static void ShowPicture(Notification notification, KxImage image, TexturePicture rawImage, Func<bool> isShown)
    {
        // An image without a sprite would be a white square.
        (image.Sprite, image.Enabled) = (null, false);
        rawImage.Texture = null;
        image.SceneObject.SetActive(notification.HasImage);
        rawImage.SceneObject.SetActive(notification.HasRawImage);
        if (notification.HasRawImage)
        {
            IconManager.instance.OrFail().AssignIconToRawImage(
                null, notification.baseDef, null, rawImage, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        }
        else if (notification.HasImage && ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(notification.imageDefId!, true) is { } picture)
        {
            CoreSharedUtils.SetIconUsingImageDefComponent(picture, image, CoreSharedUtils.EImageQuality.HQ, sprite =>
            {
                if (image.Exists() && isShown())
                    (image.Sprite, image.Enabled) = (sprite, sprite.Exists());
            }, setSprite: false);
        }
    }

    public static void ReleasePicture(Notification? notification, TexturePicture rawImage)
    {
        if (notification is { HasRawImage: true })
            IconManager.instance.OrFail().ReleaseIconFromRawImage(rawImage);
    }
}
