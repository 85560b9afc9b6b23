/// <summary>Opens at the end of a quest in which the player has competed for one of two sides.</summary>
public class UI_Window_ChallengeComplete : UI_Window_QuestResult<UI_Window_ChallengeComplete>
{
    [Authored] private KxImage _affiliationIcon;
    [Authored] private KxTextLabel _titleText;
    [Authored] private Color _dovudiColor = Color.White;
    [Authored] private Color _dazuzodColor = Color.White;
    [Authored] private KxImage _questIcon;
    [Authored] private KxTextLabel _questTitleText;
    [Authored] private KxTextLabel _questLocationText;
    [Authored] private KxImage _challengeBannerRectangle;

    public override void OnOpen()
    {
        base.OnOpen();
        // Without a primary quest, or with one that isn't a challenge, the texts and pictures stay
        // as they were authored.
        if (QuestManager.instance.OrFail().PrimaryQuest is not { IsChallenge: true } quest)
            return;
        // Icon and color are chosen together so that they match. Each affiliation other than
        // Dazuzod gets the Dovudi pair.
        var (icon, color) = quest.QuestDef!.challengeAffiliation == QuestDefComponent.ChallengeAffiliation.Dazuzod
            ? (ImageDefDefines.CHALLENGE_DAZUZODICON, _dazuzodColor) : (ImageDefDefines.CHALLENGE_DOVUDIICON, _dovudiColor);
        // The localized title has a place for the color, which is passed in as "#" and hex digits
        // with alpha.
        _titleText.Text = LocalizationChartData.Format(LocalizationDefDefines.CHALLENGE_TITLE, $"#{color.ToHex(alpha: true)}");
        // ShowPicture turns the image off until its sprite has loaded. If the definition is null
        // the image stays off, so no old picture remains.
        ShowPicture(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(icon, true), _affiliationIcon);
        ShowPicture(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(quest.QuestDef.ChallengeBannerDefId, true), _challengeBannerRectangle);
        ShowPicture(quest.ImageDef, _questIcon);
        (_questTitleText.Text, _questLocationText.Text) = (quest.Title, quest.Location);
    }
}
