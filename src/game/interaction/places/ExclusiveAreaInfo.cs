/// <summary>
/// Says whom a round area keeps out. Stands beside a <see cref="NetworkedObjectInfo"/> of the type circleBlocker. The server brings them back
/// while that object is in state 0.
/// </summary>
public class ExclusiveAreaInfo : Component
{
    public enum EExclusiveBlockType { NONE = 0, BLOCK_ALL = 1, REQUIRE_WINGS = 2 }

    public EExclusiveBlockType BlockType;
}
