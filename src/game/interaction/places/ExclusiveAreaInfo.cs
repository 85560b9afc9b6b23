/// <summary>Says whom a blocked area stops. Stands beside a <see cref="NetworkedObjectInfo"/> for a round area.</summary>
[NotYetUsed("For areas that only some players may enter. No land has one yet, and the local server lets everybody in.")]
public class ExclusiveAreaInfo : Component
{
    public enum EExclusiveBlockType { NONE = 0, BLOCK_ALL = 1, REQUIRE_WINGS = 2 }

    public EExclusiveBlockType BlockType;
}
