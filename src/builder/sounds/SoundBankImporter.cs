using System.Text;
using System.Xml;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Makes a bank of sound events from its recipes.</summary>
internal sealed class SoundBankImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".bank"];

    public override void Import(ImportFile file)
    {
        XElement bank;
        try
        {
            bank = XElement.Parse(file.ReadText(), LoadOptions.SetLineInfo);
        }
        catch (XmlException exception)
        {
            throw file.Fail(exception.Message, exception.LineNumber);
        }
        byte[] data = SoundBankRecipe.Build(bank, (element, message) => throw file.Fail(message, ((IXmlLineInfo)element).LineNumber));
        file.Add(new DataFile(new Media(data, ".raw")));
    }
}
