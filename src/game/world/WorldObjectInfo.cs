/// <summary>What the game server and the clients in a room know of an object.</summary>
public partial class WorldObjectInfo : BaseInfo;
