// Records of the look's JSON that stand for themselves.

/// <summary>A list of decals as one object.</summary>
[Authored]
public partial class ActorInfoDecalEntryListWrapper
{
    public List<ActorInfoDecalEntry> decalEntries = [];
}

public partial class ActorClothingInfo : BaseInfo
{
    public HSVColor color1HSV = new(1, 1, 1);
    public HSVColor color2HSV = new(1, 1, 1);
    public HSVColor color3HSV = new(1, 1, 1);
    public HSVColor color4HSV = new(1, 1, 1);
}

public partial class ActorBodyPartInfo : BaseInfo;
public partial class ActorDecalInfo : BaseInfo;
public partial class ActorClassInfo : BaseInfo;
public partial class AvatarInfo : ActorInfo;
