/// <summary>
/// Shows a downloaded logo, and the sponsor whose name is stored in the logo's pixels. It belongs into the splash scene of a game with
/// a sponsor. This game has none.
/// </summary>
public class UI_SplashLogo : BehaviourBase
{
    /// <summary>The name of the sponsor that was read last.</summary>
    public static string? sponsorId;

    [Authored] private Picture? _logoImage;
    [Authored] private Picture? _sponsorImage;
    [Authored] private Label? _descriptionText;

    protected override void OnStart() => StartRoutine(Begin());

    private IEnumerator Begin()
    {
        while (!Core.Loaded)
            yield return null;
        yield return Setup($"{CoreSharedUtils.GetSharedImagesURL()}logo.png", "Sponsored By ");
    }

    [NotYetUsed("Use the overload with a picture.")]
    public void Setup(string inLongDescription)
    {
        if (_descriptionText.Exists())
            _descriptionText.Text = inLongDescription;
        _logoImage.OrNull()?.SceneObject.SetActive(false);
        _sponsorImage.OrNull()?.SceneObject.SetActive(false);
        SceneObject.SetActive(true);
    }

    /// <param name="inImageURL">Without an address, only the text is shown.</param>
    public async Task Setup(string? inImageURL, string inLongDescription)
    {
        if (_descriptionText.Exists())
            _descriptionText.Text = inLongDescription;
        bool hasLogo = false, hasSponsor = false;
        var logo = string.IsNullOrEmpty(inImageURL) ? null : await CoreSharedUtils.SetIconUsingURL(inImageURL, null, false);
        if (logo.Exists())
        {
            sponsorId = SponsorLogoLoader.Load(logo.Texture!);
            var sponsor = await CoreSharedUtils.SetIconUsingURL($"{CoreSharedUtils.GetSharedImagesURL()}{Uri.EscapeDataString(sponsorId)}.png",
                null, false);
            if (!_logoImage.Exists() || !_descriptionText.Exists())
                return;
            _logoImage.Sprite = logo;
            _descriptionText.Text += sponsorId;
            hasLogo = true;
            if (sponsor.Exists() && _sponsorImage.Exists())
            {
                _sponsorImage.Sprite = sponsor;
                hasSponsor = true;
            }
        }
        _logoImage.OrNull()?.SceneObject.SetActive(hasLogo);
        _sponsorImage.OrNull()?.SceneObject.SetActive(hasSponsor);
        if (_descriptionText.Exists())
            _descriptionText.Align = hasLogo ? Alignment.Left : Alignment.Center;
        SceneObject.SetActive(true);
    }
}
