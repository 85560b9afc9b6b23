using System.Reflection;
using System.Reflection.Emit;

namespace Tamsel.Builder.Tests;

/// <summary>Finds in compiled programs who uses which class and which method.</summary>
internal sealed class CodeUses
{
    internal const BindingFlags Own =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private readonly Dictionary<MemberInfo, HashSet<MemberInfo>> _users = [];
    private readonly HashSet<Assembly> _programs;

    /// <summary>All texts in the code, with the class in which they stand.</summary>
    private readonly HashSet<(string Text, Type? Class)> _texts = [];

    internal CodeUses(IEnumerable<Assembly> programs)
    {
        _programs = [.. programs];
        foreach (var type in _programs.SelectMany(program => program.GetTypes()))
            Read(type);
    }

    /// <summary>The methods that use a class or method, and the classes that derive from it or have a field of it.</summary>
    internal IEnumerable<MemberInfo> UsersOf(MemberInfo used) => _users.GetValueOrDefault(used) ?? [];

    /// <summary>Whether the name of a class stands in a text, or that of a method in a text of its own class. Code may find them by that.</summary>
    internal bool IsNamed(MemberInfo member) => _texts.Contains((member.Name, member.DeclaringType));

    /// <summary>The class around a nested class, or the class itself if it is in no other.</summary>
    internal static Type Outermost(Type type)
    {
        while (type.DeclaringType is { } outer)
            type = outer;
        return type;
    }

    private void Read(Type type)
    {
        var owner = Outermost(type);
        Note(type.BaseType, owner);
        foreach (var contract in type.GetInterfaces())
            Note(contract, owner);
        NoteAttributes(type, owner);
        foreach (var member in type.GetMembers(Own))
        {
            NoteAttributes(member, owner);
            if (member is FieldInfo field)
                Note(field.FieldType, owner);
            else if (member is MethodBase method)
                Read(method);
        }
    }

    private void Read(MethodBase method)
    {
        Note((method as MethodInfo)?.ReturnType, method);
        foreach (var parameter in method.GetParameters())
            Note(parameter.ParameterType, method);
        if (method.GetMethodBody() is not { } body)
            return;
        foreach (var local in body.LocalVariables)
            Note(local.LocalType, method);
        var ofType = method.DeclaringType!.GetGenericArguments();
        var ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : null;
        foreach (var instruction in Instruction.AllIn(body.GetILAsByteArray()!))
        {
            if (instruction.Operand == OperandType.InlineString)
            {
                string text = method.Module.ResolveString(instruction.Token);
                _texts.Add((text, null));
                _texts.Add((text, Outermost(method.DeclaringType!)));
                continue;
            }
            var used = method.Module.ResolveMember(instruction.Token, ofType, ofMethod);
            Note(used as Type ?? used!.DeclaringType, method);
            if (used is not MethodInfo called)
                continue;
            foreach (var argument in called.GetGenericArguments())
                Note(argument, method);
            // The method as it is written, without the types that this user fills in.
            if (called.IsGenericMethod || called.DeclaringType!.IsGenericType)
                called = (MethodInfo)called.Module.ResolveMethod(called.MetadataToken)!;
            if (called != method)
                Add(called, method);
        }
    }

    private void NoteAttributes(MemberInfo member, MemberInfo user)
    {
        foreach (var attribute in member.GetCustomAttributesData())
        {
            Note(attribute.AttributeType, user);
            foreach (var argument in attribute.ConstructorArguments)
            {
                Note(argument.Value as Type, user);
                if (argument.Value is string text)
                    _texts.Add((text, Outermost(user as Type ?? user.DeclaringType!)));
            }
        }
    }

    private void Note(Type? used, MemberInfo user)
    {
        while (used?.HasElementType == true)
            used = used.GetElementType();
        if (used is null || used.IsGenericParameter)
            return;
        if (used.IsGenericType)
        {
            foreach (var argument in used.GetGenericArguments())
                Note(argument, user);
            used = used.GetGenericTypeDefinition();
        }
        used = Outermost(used);
        if (used != Outermost(user as Type ?? user.DeclaringType!))
            Add(used, user);
    }

    private void Add(MemberInfo used, MemberInfo user)
    {
        if (!_programs.Contains(used.Module.Assembly))
            return;
        if (!_users.TryGetValue(used, out var users))
            _users[used] = users = [];
        users.Add(user);
    }
}
