namespace Tamsel.Quests.Tests;

/// <summary>What shows new players the way.</summary>
public class GuidanceTests : WorldTest
{
    [Fact]
    public void A_ribbon_on_the_ground_leads_to_the_end_of_the_dock()
    {
        Arrive();
        var dock = Objects.Find("DockEnd")!;
        var (ribbon, goal) = (dock.GetInChildren<ObjectivePath>(inactive: true)!, dock.Transform.Position);
        Avatar_Local.instance!.Teleport(new Vector3(-2, 1.5f, -17), Quaternion.Identity);
        Run(1);
        ribbon.SceneObject.SetActive(true);
        Until(() => ribbon.LinePoints.Count > 1, what: "the ribbon");
        Assert.InRange(Vector3.Distance(ribbon.LinePoints[^1], goal), 0, 2);
        Assert.All(ribbon.LinePoints, static point => Assert.InRange(point.Y, 0, 3));
    }
}
