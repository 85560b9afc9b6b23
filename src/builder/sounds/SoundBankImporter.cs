using System.Text;
using System.Text.Json;
using System.Xml;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Renders the recipes of a sound bank. Each bank gets a bundle that has its name.</summary>
internal sealed class SoundBankImporter : Importer
{
    private const string BundleFolder = "Audio/Quorl/Desktop/";

    public override IReadOnlyList<string> Extensions => [".bank"];
    public override int Version => 2;

    public override void Import(ImportFile file)
    {
        var bank = Parse(file, file.ReadText());
        byte[] data = SoundBankRecipe.Build(bank, (element, message) => throw file.Fail(message, ((IXmlLineInfo)element).LineNumber));
        string name = (string?)bank.Attribute("name") ?? throw file.Fail("A bank needs name=\"…\": the game finds it by that.");
        file.Bundle = BundleFolder + name;
        file.Add(new DataFile(new Media(data, ".raw")) { Name = name });
    }

    internal static XElement Parse(ImportFile file, string text)
    {
        try
        {
            return XElement.Parse(text, LoadOptions.SetLineInfo);
        }
        catch (XmlException exception)
        {
            throw file.Fail(exception.Message, exception.LineNumber);
        }
    }
}

/// <summary>
/// Writes the list from which the game knows which bank holds which event:
/// <c>&lt;EventMap banks="../Interface.bank ../World.bank" /&gt;</c>. The events of banks that are missing there stay silent.
/// </summary>
internal sealed class EventMapImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    public override IReadOnlyList<string> Roots => ["EventMap"];

    private sealed record Entry(string key, string value);

    public override void Import(ImportFile file)
    {
        string[] sources = ((string?)file.Xml.Root.Attribute("banks") ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        var items = new List<Entry>();
        foreach (string source in sources)
        {
            var bank = SoundBankImporter.Parse(file, Encoding.UTF8.GetString(file.ReadBeside(source)));
            foreach (string path in SoundBankRecipe.EventPaths(bank))
            {
                string key = path[(path.LastIndexOf('/') + 1)..];
                if (items.Exists(item => item.key == key))
                    throw file.Fail($"Two events end in \"{key}\": the game could not tell their banks apart. Give one another name.");
                items.Add(new Entry(key, (string?)bank.Attribute("name") ?? ""));
            }
        }
        file.Add(new DataFile(new Media(JsonSerializer.SerializeToUtf8Bytes(new { items }), ".json")));
    }
}
