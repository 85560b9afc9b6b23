/*
 * Checks the JSON form of ActorInfo, the rules for body parts and wing colours, and how built
 * creatures follow a look. The first test needs just the serializer; the others call StartGame
 * first, because parts and species come from the loaded defs. A look is shared by reference:
 * creatures built from it react to its changes, while a clone goes its own way.
 */
using System.Text.Json.Nodes;
using Xunit;

namespace Tamsel.Actors.Tests;

/// <summary>The stored form of a creature's look, and the events that report its changes.</summary>
public class LookTests : ActorTest
{
    [Fact]
    public void Stored_looks_have_the_form_that_servers_and_other_clients_read()
    {
        // The keys are compared in order, so renaming, adding or moving a serialized field makes
        // this fail.
        var json = JsonNode.Parse(FieldJson.Write(new ActorInfo { bodyParts = { new ActorInfoBodyPart { bodyPartDefID = "7" } } }))!.AsObject();
        Assert.Equal(
            [
                "actorClassDefID", "bodyParts", "_bodyColor1HSV", "_bodyColor2HSV", "_bodyColor3HSV", "_bodyColor4HSV", "eyeShapeDefID",
                "eyePupilDefID",
                "_eyeShapeColorHSV", "_eyePupilColorHSV", "_sparkColor1HSV", "_hornColor1HSV", "_hornColor2HSV", "_hornColor3HSV", "_hornColor4HSV",
                "_wingColor1HSV", "_wingColor2HSV", "_wingColor3HSV", "_wingColor4HSV", "eyeShapeScale", "eyePupilScale", "clothingItems",
                "defaultDecalsEnabled", "scaleGroups",
            ], json.Select(pair => pair.Key));
        // Colours are stored in ten-thousandths: 5000 is 0.5, and 1000 below is read as 0.1.
        Assert.Equal("""{"_h":"","_s":"","_v":"","_hsv":"5000,5000,5000"}""", json["_bodyColor1HSV"]!.ToJsonString());
        Assert.Equal(["bodyPartDefID", "attached", "_decalEntries"], json["bodyParts"]![0]!.AsObject().Select(pair => pair.Key));

        // Unknown and missing keys are accepted.
        var read = FieldJson.Read<ActorInfo>("""{"_bodyColor1HSV":{"_hsv":"1000,x,3000"},"_bodyColor2HSV":{"_hsv":""},"later":1}""");
        // A component that is no number becomes 0 and leaves its neighbours intact. An empty text
        // gives three zeros, and a missing key keeps the default, as eyeShapeScale does with 0.5.
        Assert.Equal(new HSVColor(0.1f, 0, 0.3f), read.BodyColor1HSV);
        Assert.Equal(new HSVColor(0, 0, 0), read.BodyColor2HSV);
        Assert.Equal(0.5f, read.eyeShapeScale);
    }

    [Fact]
    public void A_place_of_the_body_holds_what_was_put_on_last()
    {
        StartGame();
        var look = LookOf(Fox);
        var heard = new List<string>();
        look.OnBodyPartSet += part => heard.Add(part.bodyPartDefID);
        Wear(look, "Class00_RedFox_Ears_Round");
        Wear(look, "Class00_RedFox_Ears_Round");
        string round = Part("Class00_RedFox_Ears_Round").defID, pointed = Part("Class00_RedFox_Ears").defID;
        // Putting on the same part twice is reported once.
        Assert.Equal([round], heard);
        Assert.Equal(round, look.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.EARS)!.bodyPartDefID);
        // The part that was replaced stays in the list and merely loses its attached flag.
        Assert.False(look.bodyParts.Find(part => part.bodyPartDefID == pointed)!.attached);

        // Looks from the server may have too many parts in one place. Only the first two stay on.
        var crowded = new ActorInfo { actorClassDefID = Fox };
        foreach (string name in new[] { "Ears", "Ears_Round", "Ears_Floppy" })
            crowded.bodyParts.Add(new ActorInfoBodyPart { bodyPartDefID = Part("Class00_RedFox_" + name).defID, attached = true });
        // Three ears are marked as attached. The third, Floppy, is not just left out of the
        // result; its own flag is cleared too.
        Assert.Equal(2, crowded.AttachedBodyParts.Count);
        Assert.False(crowded.bodyParts[2].attached);
    }

    [Theory]
    [InlineData(Fox, "Class00_RedFox_Wings_")]
    [InlineData(Cat, "Class01_Cat_Wings_")]
    public void Lanterns_and_leaves_keep_their_colours_until_they_are_dyed(string classDefID, string wings)
    {
        StartGame();
        ActorBodyPartDefComponent feathers = Part(wings + "Feather"), lanterns = Part(wings + "Lantern"), leaves = Part(wings + "Leaf");
        // Players begin with the colours of their species. Many characters have none.
        foreach (var look in new[] { LookOf(classDefID), new ActorInfo { actorClassDefID = classDefID } })
        {
            // The colours that the def brings along apply until the look's own colour is changed.
            var usual = lanterns.GetComponent<DefaultColorsDefComponent>()!.defaultColors;
            Assert.Equal(look.WingColor3HSV, look.GetWingColors(feathers)[2]);
            Assert.Equal(usual, look.GetWingColors(lanterns));
            Assert.NotEqual(usual[0], look.GetWingColors(leaves)[0]);
            look.WingColor3HSV = new HSVColor(0.8f, 0.4f, 0.9f);
            // The slots are decided one by one: dyeing the third colour replaces index 2, and the
            // other three keep the def's colours.
            Assert.Equal([usual[0], usual[1], look.WingColor3HSV, usual[3]], look.GetWingColors(lanterns));
        }
    }

    [Fact]
    public void Creatures_follow_changes_of_their_look_but_not_of_its_copies()
    {
        StartGame();
        var look = LookOf(Fox);
        var (one, two) = (Built(look), Built(look));
        int told = 0;
        look.OnBodyColorChanged += () => told++;
        // Neither setting the same value nor changing a clone may raise the event, so the count is
        // still 0 afterwards.
        look.BodyColor1HSV = look.BodyColor1HSV;
        look.Clone<ActorInfo>().BodyColor1HSV = new HSVColor(0.9f, 1, 1);
        Assert.Equal(0, told);
        look.BodyColor1HSV = new HSVColor(0.5f, 0.25f, 1);
        Assert.Equal(1, told);
        // The materials get the new colour some frames after the event, not within the setter.
        Frames(5);
        foreach (var actor in new[] { one, two })
            Assert.Equal(new(0.5f, 0.25f, 1, 1), actor.HeadBodyPart!.instanceMaterials[0].GetVector("_ColorID1HSV"));
    }
}
