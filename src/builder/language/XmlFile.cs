using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>An XML file of the content. Its elements know their lines, for error messages.</summary>
internal sealed partial class XmlFile
{
    internal XmlFile(string source, XElement root) => (Source, Root) = (source, root);

    /// <summary>The path below "assets", with extension.</summary>
    internal string Source { get; }

    internal XElement Root { get; }

    [GeneratedRegex(@"&(?!#?\w+;)")] private static partial Regex LoneAmpersand { get; }

    /// <exception cref="ContentException">The file is no valid XML.</exception>
    internal static XmlFile Read(string source, string fullPath)
    {
        try
        {
            using var reader = Open(fullPath);
            return new XmlFile(source, XDocument.Load(reader, LoadOptions.SetLineInfo | LoadOptions.PreserveWhitespace).Root!);
        }
        catch (XmlException problem)
        {
            if (problem.Message.Contains("DTD is prohibited", StringComparison.Ordinal))
            {
                // Some drawing programs write this line. The parser doesn't name it, and speaks of its own settings.
                int before = File.ReadLines(fullPath).TakeWhile(static line => !line.Contains("<!DOCTYPE", StringComparison.Ordinal)).Count();
                throw new ContentException(new Problem(source, before + 1, "Take out \"<!DOCTYPE …>\": the builder doesn't read it."));
            }
            string message = problem.Message;
            int tail = message.LastIndexOf(" Line ", StringComparison.Ordinal);
            // The parser speaks of entities, which authors don't know.
            string hint = File.ReadLines(fullPath).ElementAtOrDefault(problem.LineNumber - 1) is { } line && LoneAmpersand.IsMatch(line)
                ? " Write \"&amp;\" for \"&\"." : "";
            throw new ContentException(new Problem(source, problem.LineNumber, (tail > 0 ? message[..tail] : message) + hint));
        }
    }

    /// <summary>Opens an XML file safely: without entities, which can grow without end, and without access to other files.</summary>
    internal static XmlReader Open(string fullPath) =>
        XmlReader.Create(fullPath, new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null });

    /// <summary>The line of an element or attribute. Elements that the builder made have the line of the element they stand for.</summary>
    internal static int LineOf(XObject at)
    {
        for (XObject? holder = at; holder is not null; holder = holder.Parent)
        {
            if (((IXmlLineInfo)holder).HasLineInfo())
                return ((IXmlLineInfo)holder).LineNumber;
            if (holder.Annotation<Line>() is { } line)
                return line.Number;
        }
        return 0;
    }

    /// <summary>Gives an element that the builder made the line of the element that it stands for.</summary>
    internal static XElement Place(XElement made, XObject at)
    {
        made.RemoveAnnotations<Line>();
        made.AddAnnotation(new Line(LineOf(at)));
        return made;
    }

    private sealed record Line(int Number);
}
