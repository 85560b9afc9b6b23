using System.Xml;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>An XML file of the content with the lines of everything in it.</summary>
internal sealed class XmlFile
{
    internal XmlFile(string source, XElement root) => (Source, Root) = (source, root);

    /// <summary>Below "assets", with extension.</summary>
    internal string Source { get; }

    internal XElement Root { get; }

    /// <exception cref="ContentException">It is no XML.</exception>
    internal static XmlFile Read(string source, string fullPath)
    {
        try
        {
            // Nothing outside the file is ever fetched, and no entity can grow.
            using var reader = XmlReader.Create(fullPath, new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null });
            return new XmlFile(source, XDocument.Load(reader, LoadOptions.SetLineInfo | LoadOptions.PreserveWhitespace).Root!);
        }
        catch (XmlException problem)
        {
            string message = problem.Message;
            int tail = message.LastIndexOf(" Line ", StringComparison.Ordinal);
            throw new ContentException(new Problem(source, problem.LineNumber, tail > 0 ? message[..tail] : message));
        }
    }

    internal static int LineOf(XObject at) => ((IXmlLineInfo)at).HasLineInfo() ? ((IXmlLineInfo)at).LineNumber : 0;
}
