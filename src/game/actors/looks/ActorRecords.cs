// Parts of a look as records of their own, in the form in which looks are saved. The game itself keeps its looks in ActorInfo.

/// <summary>A list of decals. JSON needs an object around lists.</summary>
[NotYetUsed("For tools that store parts of a look one by one. The game stores whole looks.")]
[Authored]
public class ActorInfoDecalEntryListWrapper
{
    public List<ActorInfoDecalEntry> decalEntries = [];
}

[NotYetUsed("For tools that store parts of a look one by one. The game stores whole looks.")]
public class ActorClothingInfo : BaseInfo
{
    public HSVColor color1HSV = new(1, 1, 1);
    public HSVColor color2HSV = new(1, 1, 1);
    public HSVColor color3HSV = new(1, 1, 1);
    public HSVColor color4HSV = new(1, 1, 1);
}

[NotYetUsed("For tools that store parts of a look one by one. The game stores whole looks.")]
public class ActorBodyPartInfo : BaseInfo;
[NotYetUsed("For tools that store parts of a look one by one. The game stores whole looks.")]
public class ActorDecalInfo : BaseInfo;
[NotYetUsed("For tools that store parts of a look one by one. The game stores whole looks.")]
public class ActorClassInfo : BaseInfo;
public class AvatarInfo : ActorInfo;
