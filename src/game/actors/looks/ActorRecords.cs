// Records of the look's JSON that stand for themselves.

/// <summary>A list of decals as one object.</summary>
[Authored]
public class ActorInfoDecalEntryListWrapper
{
    public List<ActorInfoDecalEntry> decalEntries = [];
}

public class ActorClothingInfo : BaseInfo
{
    public HSVColor color1HSV = new(1, 1, 1);
    public HSVColor color2HSV = new(1, 1, 1);
    public HSVColor color3HSV = new(1, 1, 1);
    public HSVColor color4HSV = new(1, 1, 1);
}

public class ActorBodyPartInfo : BaseInfo;
public class ActorDecalInfo : BaseInfo;
public class ActorClassInfo : BaseInfo;
public class AvatarInfo : ActorInfo;
