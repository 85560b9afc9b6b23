/// <summary>The one camera rig that shows the world to the player.</summary>
public partial class PlayerCamera : SingletonManagedBehaviour<PlayerCamera>;
