// Parts of a look as records of their own, in the form in which looks are saved. The game itself keeps its looks in ActorInfo.

/// <summary>A list of decals. JSON needs an object around lists.</summary>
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
