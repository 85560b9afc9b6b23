/*
 * Checks how a total of experience is split into levels, and how the client shows levels and
 * reports gains. The theory calls Experience.LevelAt directly. The fact reads the numbers in other
 * actors' bubbles, then sends XPUpdateServerMessage by hand and listens for the XPUpdateMessage
 * that comes of it.
 */
using Tamsel.Server;

namespace Tamsel.World.Tests;

/// <summary>Players gain experience, and others see their level.</summary>
public class ExperienceTests : WorldTest
{
    /// <summary>
    /// Each missing step, from the bubble to an inactive Number, gives an empty string, so this can
    /// be polled before the bubble exists.
    /// </summary>
    private static string LevelOver(string name) => Objects.All<UI_ActorBubble>().Find(bubble => bubble.TargetActor.OrNull()?.ActorName == name)
        .OrNull()?.SceneObject.FindBelow("Number") is { Active: true } number ? number.Get<Label>()!.Text : "";

    /// <summary>
    /// Gained counts from the start of the level: 84 is one short of the 85 that level 1 needs, and
    /// 85 is level 2 with 0 gained. At level 50 gained stops at required.
    /// </summary>
    [Theory]
    [InlineData(84, 1, 84, 85)]
    [InlineData(85, 2, 0, 110)]
    [InlineData(1_000_000, 50, 1310, 1310)]
    public void Experience_makes_levels(int total, int level, int gained, int required) =>
        Assert.Equal((level, gained, required), Experience.LevelAt(total));

    [Fact]
    public void Others_have_their_level_beside_their_name()
    {
        Arrive();
        Until(() => LevelOver("Bramble").Length > 0);
        Assert.True(int.Parse(LevelOver("Bramble")) > 5);
        Assert.Equal("", LevelOver("Ready"));
        Assert.Equal((1, 0, 85), (XPManager.instance!.PlayerLevel!.LevelNumber, XPManager.instance.PlayerLevel.TotalXP,
            XPManager.instance.PlayerLevel.RequiredXP));

        // What comes while the HUD is hidden is told in one message when the player can see it.
        var heard = new List<XPUpdateMessage>();
        CoreMessageManager.AddListener<XPUpdateMessage>(heard.Add, UserManager.Me!.UUID);
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        Frames(3);
        foreach (var (before, after, level) in new[] { (0, 60, 1), (60, 100, 2) })
        {
            CoreMessageManager.SendMessage(new XPUpdateServerMessage
            {
                userUUID = UserManager.Me.UUID, totalXP = after, gainedXP = after - before, currentLevel = new() { level = level, requiredXP = 85 },
                completedLevels = level == 2 ? [new() { level = 1 }] : [],
            });
        }
        // The level is already 2 though nothing was heard. The later message sums both gains, 60 +
        // 40 = 100.
        Assert.Equal((0, 2), (heard.Count, XPManager.instance.PlayerLevel.LevelNumber));
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Until(() => heard.Count > 0);
        Assert.Equal((100, 1), (heard.Single().XPGained, heard[0].CompletedLevels.Count));
    }
}
