/// <summary>The root of a home's level. The level is loaded only when the home is complete.</summary>
public class SanctuaryLevelBase : CoreLevelBaseWorld
{
    public override IEnumerator WaitForThingsToFinish()
    {
        while (!SanctuaryController.instance.Exists())
            yield return null;
        yield return SanctuaryController.instance.WaitUntilInitialized();
        yield return base.WaitForThingsToFinish();
        if (Objects.Find("DeathCol", inactive: true).OrNull() is { } hazard)
            collisionRespawn.AddIfAbsent(hazard);
        if (RoomManager.instance.OrFail() is { PreviousLevelDef.levelType: ELevelType.DEN })
            SanctuaryController.instance.OrNull()?.BringPlayerBack();
    }
}
