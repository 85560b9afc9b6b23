using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Tamsel.Engine.Tests;

/// <summary>The game's own font, read from its package, so that texts measure the same on every machine.</summary>
internal static class InterFonts
{
    private static readonly Dictionary<string, byte[]> _files = Read(Path.Combine(AppContext.BaseDirectory, "Inter.fonts"));

    public static Font Medium { get; } = new(_files["Inter-Medium.ttf"], new Font(_files["Inter-Bold.ttf"]));

    /// <summary>The package's resource starts with an index of names, offsets and lengths. The files follow.</summary>
    private static unsafe Dictionary<string, byte[]> Read(string assembly)
    {
        using var reader = new PEReader(File.OpenRead(assembly));
        var resource = reader.GetMetadataReader().GetManifestResource(reader.GetMetadataReader().ManifestResources.First());
        var section = reader.GetSectionData(reader.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress);
        var block = section.GetReader((int)resource.Offset, section.Length - (int)resource.Offset);
        var bytes = block.ReadBytes(block.ReadInt32());

        var index = new BinaryReader(new MemoryStream(bytes));
        int files = index.ReadInt32() + sizeof(int);
        index.ReadInt32();
        var read = new Dictionary<string, byte[]>();
        for (int count = index.ReadInt32(); count > 0; count--)
        {
            string name = Path.GetFileName(index.ReadString());
            int offset = index.ReadInt32(), length = index.ReadInt32();
            read[name] = bytes.AsSpan(files + offset, length).ToArray();
        }
        return read;
    }
}

