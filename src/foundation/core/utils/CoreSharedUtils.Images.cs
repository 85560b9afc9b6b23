using Tamsel.Protocol;

// Loads pictures that definitions name, and pictures from the web.
public static partial class CoreSharedUtils
{
    private const int MaxPictureBytes = 32 << 20;

    /// <summary>Some windows block all input until their pictures have come. A server that doesn't answer must not hold them for long.</summary>
    private static readonly HttpClient _pictureClient = new(new SocketsHttpHandler
    {
        Proxy = ServerAddress.Proxy, ConnectCallback = ServerAddress.Connect,
    })
    {
        MaxResponseContentBufferSize = MaxPictureBytes, Timeout = TimeSpan.FromSeconds(10),
    };

    public enum EImageQuality { HQ = 0, LQ = 1 }

    /// <summary>The bundle path of the picture that a definition shows at present. Empty if it shows none.</summary>
    public static string GetImageComponentPath(ImageDefComponent? image, EImageQuality quality)
    {
        if (image is not { isAvailable: true })
            return "";
        string? path = null;
        for (int i = 0; i < image.calendarRefArray.DefIDs.Count && string.IsNullOrEmpty(path); i++)
        {
            if (CalendarChartData.IsOpen(image.calendarRefArray.DefIDs[i]))
                path = image.bundleIDArray.ElementAtOrDefault(i);
        }
        if (string.IsNullOrEmpty(path))
            path = image.GetComponent<BundleIDDefComponent>()?.BundleID;
        if (string.IsNullOrEmpty(path))
            return "";
        if (image.localize)
            path += "/" + LocalizationChartData.GetCurrentLanguageAbbreviation();
        return image.highQualityAndLowQuality ? $"{path}/{quality}" : path;
    }

    /// <summary>
    /// A routine that loads a definition's picture into an element of the interface. The bundle stays loaded as long as the
    /// element exists.
    /// </summary>
    /// <param name="callback">Called once: with the picture, or with null after any failure.</param>
    public static IEnumerator DownloadIconUsingImageDefComponent(ImageDefComponent? imageDef, Picture? image,
        EImageQuality quality = EImageQuality.LQ, Action<Sprite?>? callback = null, bool setSprite = true)
    {
        string path = GetImageComponentPath(imageDef, quality);
        if (path.Length > 0)
            yield return null;
        if (path.Length == 0 || !image.Exists())
        {
            callback?.Invoke(null);
            yield break;
        }
        Sprite? sprite = null;
        yield return image.SceneObject.LoadBundledAssetAndWait<Sprite>(path, loaded => sprite = loaded.OrNull());
        // A window may close before its picture arrives.
        if (!sprite.Exists() && image.Exists())
            Dbg.LogError($"Could not find asset for Image: {path}");
        else if (setSprite && image.Exists())
            image.Sprite = sprite;
        callback?.Invoke(sprite);
    }

    public static void SetIconUsingImageDefComponent(ImageDefComponent? imageDef, Picture? image, EImageQuality quality,
        Action<Sprite?>? callback = null, bool setSprite = true) =>
        RunGlobally(DownloadIconUsingImageDefComponent(imageDef, image, quality, callback, setSprite));

    public static void SetIconUsingImageDefComponent(ImageDefComponent? imageDef, Picture? image, Action<Sprite?>? callback = null,
        bool setSprite = true) =>
        SetIconUsingImageDefComponent(imageDef, image, EImageQuality.LQ, callback, setSprite);

    public static void SetIconUsingImageComponentDefID(string defID, Picture? image, Action<Sprite?>? callback = null) =>
        SetIconUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(defID, true), image, callback);

    /// <param name="holder">The bundle stays loaded as long as this object exists.</param>
    public static IEnumerator DownloadSpriteUsingImageDefComponent(ImageDefComponent? imageDef, SceneObject holder, Action<Sprite?>? callback) =>
        DownloadAsset(imageDef, holder, callback);

    public static void SetSpriteUsingImageDefComponent(ImageDefComponent? imageDef, SceneObject holder, Action<Sprite?>? callback) =>
        RunGlobally(DownloadAsset(imageDef, holder, callback));

    [NotYetUsed("Images load the pictures of definitions themselves.")]
    public static IEnumerator DownloadTextureUsingImageDefComponent(ImageDefComponent? imageDef, SceneObject holder, Action<Texture?>? callback) =>
        DownloadAsset(imageDef, holder, callback);

    [NotYetUsed("Images load the pictures of definitions themselves.")]
    public static void SetTextureUsingImageDefComponent(ImageDefComponent? imageDef, SceneObject holder, Action<Texture?>? callback) =>
        RunGlobally(DownloadAsset(imageDef, holder, callback));

    private static IEnumerator DownloadAsset<T>(ImageDefComponent? imageDef, SceneObject holder, Action<T?>? callback) where T : Asset
    {
        string path = GetImageComponentPath(imageDef, EImageQuality.HQ);
        T? asset = null;
        if (path.Length > 0)
        {
            yield return holder.LoadBundledAssetAndWait<T>(path, loaded => asset = loaded);
            if (!asset.Exists() && holder.Exists())
                Dbg.LogError($"Could not find asset for Image: {path}");
        }
        callback?.Invoke(asset);
    }

    private static void RunGlobally(IEnumerator routine) => GCR.instance.OrNull()?.StartRoutine(routine);

    /// <summary>Downloads a PNG or JPEG picture. If that fails, the result is null and the log says why.</summary>
    public static async Task<Sprite?> SetIconUsingURL(string url, Picture? image, bool setSprite = true)
    {
        byte[] file;
        try
        {
            file = await _pictureClient.GetByteArrayAsync(url);
        }
        catch (Exception exception)
            when (exception is HttpRequestException or TaskCanceledException or InvalidOperationException or UriFormatException)
        {
            Dbg.LogError($"Error donwloading texture from URL! URL: {url}, Error: {exception.Message}");
            return null;
        }
        try
        {
            var sprite = new Sprite(await Texture.FromFileAsync(file));
            if (setSprite && image.Exists())
                image.Sprite = sprite;
            return sprite;
        }
        catch (InvalidDataException exception)
        {
            Dbg.LogError($"Error downloading texture: {exception.Message}");
            return null;
        }
    }

    /// <summary>The web address of pictures that can change without a new build of the game.</summary>
    public static string GetSharedImagesURL() =>
        $"{CoreGlobalSettingsManager.coreInstance.OrNull()?.GetSharedBaseURL()}shared/{CoreGlobalSettingsManager.ClientID}/";
}
