/// <summary>The creature of another player.</summary>
public class Avatar_Network : AvatarBase
{
    /// <inheritdoc cref="ActorBase.CreateActor"/>
    public static Avatar_Network? CreateNetwork(string inWorldObjectDefID, ActorInfo? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, ActorInfo>? inFinishedCallback = null) =>
        WorldObjectManager.Create(inWorldObjectDefID, inInfo, inPosition, inRotation, inFinishedCallback).OrNull()?.Get<Avatar_Network>();

    /// <summary>Called when the server sends the player for the first time, and for each new look.</summary>
    public override void OnObjectInfo(WorldObjectInfoMessage inInfoMessage)
    {
        var data = new ActorInfoMessageData(inInfoMessage);
        if (UserManager.AddOrReplaceUserInfo(inInfoMessage.OwnerId, data.OwnerUserDisplayName) is { } user)
        {
            User = user;
            WorldObjectManager.TrackUser(user, this);
            user.Avatar = this;
        }
        base.OnObjectInfo(inInfoMessage);
        SetNewInfo(data.Info);
        CoreMessageManager.SendMessage(new NetworkedAvatarSpawnedMessage { Avatar = this, InfoMessage = inInfoMessage });
        _nextActionType = inInfoMessage.LastMove.actionType;
    }
}
