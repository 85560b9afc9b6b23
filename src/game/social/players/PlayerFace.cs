using System.Runtime.CompilerServices;

/// <summary>Shows the faces of players' creatures in pictures.</summary>
internal static class PlayerFace
{
    private static readonly List<string> _parts = ["Head", "Ears"];

    /// <summary>The id of the player whom each picture shows. If a face arrives late, this tells whether the picture still wants it.</summary>
    private static readonly ConditionalWeakTable<TexturePicture, string> _shown = [];

    /// <param name="picture">The picture.</param>
    /// <param name="uuid">The player or resident. Null for an empty picture.</param>
    internal static async Task Show(TexturePicture picture, string? uuid)
    {
        _shown.AddOrUpdate(picture, uuid ?? "");
        IconManager.instance.OrFail().ReleaseIconFromRawImage(picture);
        picture.Enabled = false;
        if (uuid is null)
            return;
        var look = uuid == UserManager.Me?.UUID ? UserManager.Me.ActiveAvatarAppearance
            : (await AvatarXtHandler.RequestAvatarLookGet(uuid))?.avatarLookItemComponent.info;
        if (look is null || !picture.Exists() || !_shown.TryGetValue(picture, out string? now) || now != uuid)
            return;
        IconManager.instance.OrFail().AssignIconToRawImage(null, ActorNPCChartData.GetDefWithDefID(ActorNPCDefDefines.ACTOR_ICON_HUD), look,
            picture, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating, inForce3D: true, inFocusNames: _parts);
    }
}
