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
    public override int Version => 4;

    public override void Import(ImportFile file)
    {
        var bank = Parse(file.Source, file.ReadText());
        byte[] data = SoundBankRecipe.Build(bank, (line, message) => file.Report(message, line));
        if (file.HasFailed)
            return;
        string name = (string?)bank.Attribute("name") ?? throw file.Fail("A bank needs name=\"…\": the game finds it by that.");
        file.Bundle = BundleFolder + name;
        file.Add(new DataFile(new Media(data, ".raw")) { Name = name });
    }

    /// <param name="source">The path of the bank, which a mistake in its text names.</param>
    /// <param name="text">What is written there.</param>
    internal static XElement Parse(string source, string text)
    {
        try
        {
            return XElement.Parse(text, LoadOptions.SetLineInfo);
        }
        catch (XmlException exception)
        {
            throw new ContentException(new Problem(source, exception.LineNumber, exception.Message));
        }
    }
}

/// <summary>
/// Writes the list from which the game knows which bank holds which event, for <c>&lt;EventMap /&gt;</c>. It has all banks.
/// </summary>
internal sealed class EventMapImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    public override IReadOnlyList<string> Roots => ["EventMap"];

    private sealed record Entry(string key, string value);

    public override void Import(ImportFile file)
    {
        var items = new List<Entry>();
        foreach (var (source, text) in file.FilesWith(".bank"))
        {
            var bank = SoundBankImporter.Parse(source, text);
            foreach (string path in SoundBankRecipe.EventPaths(bank))
            {
                string key = path[(path.LastIndexOf('/') + 1)..];
                if (items.Exists(item => item.key == key))
                    throw file.Fail($"Another event than that of {source} ends in \"{key}\": the game couldn't tell their banks apart. Rename one.");
                items.Add(new Entry(key, (string?)bank.Attribute("name") ?? ""));
            }
        }
        file.Add(new DataFile(new Media(JsonSerializer.SerializeToUtf8Bytes(new { items }), ".json")));
    }
}
