/*
 * Turns the lists of a MeshData into bytes and back, for the media in which a Mesh keeps its
 * shape. Write and Read go through the same lists in the same order, with nothing in the bytes to
 * tell them apart, so a change to one must be made in the other too. Put and Get copy lists of
 * plain values as blocks, while the joint names follow last, one string at a time. Read doesn't
 * compare the lists with each other; Mesh.Set does that through MeshData.Check.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Tamsel.Engine;

/// <summary>The file format of meshes. Each list is stored as it is in memory, after its length.</summary>
internal static class MeshFile
{
    private const uint Magic = 0x314D_4D54; // "TMM1"

    internal static byte[] Write(MeshData mesh)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(Magic);
        Put(writer, mesh.Positions);
        Put(writer, mesh.Normals);
        Put(writer, mesh.Uv);
        Put(writer, mesh.Uv2);
        Put(writer, mesh.Colors);
        Put(writer, mesh.Indices);
        Put(writer, mesh.Parts);
        Put(writer, mesh.Weights);
        Put(writer, mesh.BindPoses);
        writer.Write(mesh.JointNames.Length);
        foreach (string name in mesh.JointNames)
            writer.Write(name);
        writer.Flush();
        return stream.ToArray();
    }

    /// <exception cref="InvalidDataException">The bytes are no mesh, or end too early.</exception>
    internal static MeshData Read(byte[] bytes)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
            if (reader.ReadUInt32() != Magic)
                throw new InvalidDataException("This is no mesh of this version: build the content again.");
            var mesh = new MeshData();
            Get(reader, ref mesh.Positions);
            Get(reader, ref mesh.Normals);
            Get(reader, ref mesh.Uv);
            Get(reader, ref mesh.Uv2);
            Get(reader, ref mesh.Colors);
            Get(reader, ref mesh.Indices);
            Get(reader, ref mesh.Parts);
            Get(reader, ref mesh.Weights);
            Get(reader, ref mesh.BindPoses);
            // A string takes at least one byte, for its length prefix, so 1 is the smallest size
            // to check the count with.
            mesh.JointNames = new string[Count(reader, 1)];
            for (int i = 0; i < mesh.JointNames.Length; i++)
                mesh.JointNames[i] = reader.ReadString();
            return mesh;
        }
        catch (EndOfStreamException)
        {
            throw new InvalidDataException("The mesh ends too early: its file is damaged.");
        }
    }

    private static void Put<T>(BinaryWriter writer, T[] list) where T : unmanaged
    {
        writer.Write(list.Length);
        writer.Write(MemoryMarshal.AsBytes(list.AsSpan()));
    }

    private static void Get<T>(BinaryReader reader, ref T[] list) where T : unmanaged
    {
        list = new T[Count(reader, Marshal.SizeOf<T>())];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(list.AsSpan()));
    }

    /// <summary>Reads the length of a list, and checks that the rest of the file is long enough for it.</summary>
    private static int Count(BinaryReader reader, int itemSize)
    {
        int count = reader.ReadInt32();
        // Checked before the caller creates its array, so a damaged length can't claim huge
        // amounts of memory. The product is a long because 200,000,000 positions of 12 bytes would
        // overflow an int. Read turns the exception into an InvalidDataException.
        if (count < 0 || (long)count * itemSize > reader.BaseStream.Length - reader.BaseStream.Position)
            throw new EndOfStreamException();
        return count;
    }
}
