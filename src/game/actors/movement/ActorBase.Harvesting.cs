// Plays the animations for harvesting.
public partial class ActorBase
{
    private void OnHarvestPointMessage(InteractablePointMessage message)
    {
        // The avatar in the message must be both the player's own and this very creature, so other
        // creatures that get the same message do nothing.
        if (!message.doInteract || !message.interactablePoint.Exists() || !message.localAvatar.Exists()
            || !ReferenceEquals(message.localAvatar, Avatar_Local.instance) || !ReferenceEquals(message.localAvatar, this))
            return;
        switch (message.interactablePoint.interactableType)
        {
            case EInteractableType.DIG or EInteractableType.CUT or EInteractableType.NET or EInteractableType.BASH:
                // A harvest that is already playing isn't started again by a second message.
                // Swimming also prevents it, whereas diving below has none of these conditions.
                if (!MoverSwimming && BodyAnimator.Exists() && BodyAnimator.LayerCount > 0 && !BodyAnimator.CurrentState().Is("Harvest"))
                    AnimationHarvest(true);
                break;
            case EInteractableType.DIVE:
                AnimationDive(true);
                Sounds.OrNull()?.diving.Play(SceneObject);
                break;
        }
    }
}
