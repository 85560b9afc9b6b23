using Kx.Waiters;

/// <summary>What all that shows notifications has in common.</summary>
internal static class NotificationViews
{
    /// <summary>Hands something to a window that may have to be loaded first.</summary>
    public static void Tell<T>(Action<T> tell) where T : UI_Window
    {
        string id = CoreWindowManager.GetTypeName(typeof(T));
        if (Opened<T>().OrNull() is { } window)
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
            CoreWindowManager.OpenWindow(tell);
    }

    /// <summary>A window is known a frame before it opens: whoever had it loaded comes first.</summary>
    private static T? Opened<T>() where T : UI_Window => CoreWindowManager.GetWindow<T>().OrNull() is { CurrentState: not UI_Window.WindowState.Closed } window ? window : null;

    /// <summary>The picture of a notification: that of its def, or one of its own.</summary>
    /// <param name="isShown">Whether it is still this notification's turn when its picture has come.</param>
    public static void ShowPicture(Notification notification, KxImage image, TexturePicture rawImage, Func<bool> isShown)
    {
        image.Sprite = null;
        rawImage.Texture = null;
        image.SceneObject.SetActive(notification.HasImage);
        rawImage.SceneObject.SetActive(notification.HasRawImage);
        if (notification.HasRawImage)
            IconManager.instance.OrNull()?.AssignIconToRawImage(null, notification.baseDef, null, rawImage, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        else if (notification.HasImage && ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(notification.imageDefId!, true) is { } picture)
        {
            CoreSharedUtils.SetIconUsingImageDefComponent(picture, image, CoreSharedUtils.EImageQuality.HQ, sprite =>
            {
                if (image.Exists() && isShown())
                    image.Sprite = sprite;
            }, setSprite: false);
        }
    }

    public static void ReleasePicture(Notification? notification, TexturePicture rawImage)
    {
        if (notification is { HasRawImage: true })
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(rawImage);
    }
}
