using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Kx.Debug;
using Tamsel.Server;

namespace Tamsel.Builder.Tests;

/// <summary>
/// Code that only waits for its first user says so. Otherwise readers would take it for the way things are done. The engine is a toolkit, and may
/// offer more than the game needs.
/// </summary>
public partial class UnusedCodeTests
{
    private static readonly Assembly[] _checked =
        [typeof(global::Server.XtCmd).Assembly, typeof(BaseDef).Assembly, typeof(ActorBase).Assembly, typeof(ChallengeManager).Assembly,
        typeof(LocalServer).Assembly];

    /// <summary>The program searches all classes for those with these bases or attributes. So no code names them.</summary>
    private static readonly Type[] _foundByBase = [typeof(ChartDataObject), typeof(ItemComponent)];
    private static readonly Type[] _foundByAttribute =
        [typeof(ChartComponentAttribute), typeof(ChartTemplateAttribute), typeof(MessageRouteHandlerAttribute), typeof(RoutedMessageAttribute),
        typeof(ServerPartAttribute)];
    private static readonly Type[] _foundByMethod = [typeof(AtStartAttribute), typeof(DebugButtonAttribute), typeof(ConsoleCommandAttribute)];

    private readonly CodeUses _uses = new([.. _checked, typeof(EngineObject).Assembly, typeof(ContentBuilder).Assembly, Assembly.Load("Tamsel")]);

    /// <summary>Marked classes and methods, and those that should be marked. They don't count as users of others.</summary>
    private readonly HashSet<MemberInfo> _waiting = [];

    [Fact]
    public void Code_is_marked_exactly_if_nothing_uses_it_yet()
    {
        var classes = _checked.SelectMany(assembly => assembly.GetTypes()).Where(type => !type.IsEnum && !IsMadeByCompiler(type)).ToList();
        // Static classes are only checked method by method.
        var parts = classes.Where(type => !type.IsNested && !IsStatic(type))
            .Concat<MemberInfo>(classes.SelectMany(type => type.GetMethods(CodeUses.Own))).ToList();
        parts.RemoveAll(static part => part is MethodInfo { IsSpecialName: true } || IsMadeByCompiler(part) || IsOfEachWindow(part));
        _waiting.UnionWith(classes.Concat(parts).Where(static part => part.IsDefined(typeof(NotYetUsedAttribute), false)));
        var marked = parts.FindAll(IsWaiting);
        var complaints = new List<string>();

        var inContent = ClassesInContent();
        var others = parts.Except(marked).Where(part => !inContent.Contains(part.Name) && !IsFound(part)).ToList();
        while (others.FindAll(part => !_uses.UsersOf(part).Any(IsLive)) is { Count: > 0 } unused)
        {
            _waiting.UnionWith(unused);
            complaints.AddRange(unused.Where(part => part is not MethodInfo { IsPrivate: true } && !IsWaiting(part.DeclaringType))
                .Select(part => $"Nothing uses {Describe(part)}: remove it, or mark it as [NotYetUsed]."));
            others.RemoveAll(_waiting.Contains);
        }
        foreach (var part in marked)
        {
            // A window's template is content, but code opens the window.
            if (part is Type type && inContent.Contains(type.Name) && !type.IsSubclassOf(typeof(UI_Window)))
                complaints.Add($"Content uses {Describe(part)}: remove [NotYetUsed].");
            else if (_uses.UsersOf(part).FirstOrDefault(IsLive) is { } user)
                complaints.Add($"{Describe(user)} uses {Describe(part)}: remove [NotYetUsed].");
        }
        Assert.True(complaints.Count == 0, string.Join('\n', complaints.Order()));
    }

    private static bool IsStatic(Type type) => type.IsAbstract && type.IsSealed;

    private static bool IsMadeByCompiler(MemberInfo part) => part.Name.Contains('<') || part.IsDefined(typeof(CompilerGeneratedAttribute))
        || part is MethodInfo { MethodImplementationFlags: MethodImplAttributes.Runtime };

    /// <summary>All windows have these, so that each can be opened and closed in the same way.</summary>
    private static bool IsOfEachWindow(MemberInfo part) =>
        part.Name is "OpenWindow" or "QueueWindow" or "CloseWindow" && part.DeclaringType!.IsSubclassOf(typeof(UI_Window));

    private static string Describe(MemberInfo part) => part is MethodBase ? $"{part.DeclaringType!.Name}: {part}" : part.Name;

    /// <summary>The classes that content names. The galleries of controls don't count: players never see them.</summary>
    private static HashSet<string> ClassesInContent()
    {
        string build = Path.GetDirectoryName(Assets.FindFolder())!;
        var files = BuildState.Read(Path.Combine(build, "cache", "state.json")).files;
        Assert.NotEmpty(files);
        return [.. files.Where(file => !file.source.Contains("/gallery/")).SelectMany(file => file.classes)
            .Select(named => named.name.Split('+')[0]).Select(name => name[(name.LastIndexOf('.') + 1)..])];
    }

    /// <summary>Whether code finds a class or method by something else than its name in the code.</summary>
    private bool IsFound(MemberInfo part)
    {
        if (_uses.IsNamed(part))
            return true;
        if (part is MethodInfo method)
        {
            return method.IsDefined(typeof(ConditionalAttribute)) || IsCalledAsAnother(method)
                || method.GetCustomAttributesData().Any(static mark => mark.AttributeType.Assembly.GetName().Name!.StartsWith("Tamsel"));
        }
        var type = (Type)part;
        return Array.Exists(_foundByBase, type.IsSubclassOf) || Array.Exists(_foundByAttribute, mark => type.IsDefined(mark, false))
            || type.GetMethods(CodeUses.Own).Any(static method => method.IsStatic && Array.Exists(_foundByMethod, mark => method.IsDefined(mark)))
            // The compiler copies the values of constants, so nobody can see who uses them.
            || type.GetFields(CodeUses.Own).Any(static field => field is { IsLiteral: true, IsPrivate: false });
    }

    /// <summary>Whether users of a method name the one that it overrides, or that of an interface.</summary>
    private static bool IsCalledAsAnother(MethodInfo method) => method.GetBaseDefinition() != method
        || method.DeclaringType is { IsInterface: false } owner
        && Array.Exists(owner.GetInterfaces(), contract => owner.GetInterfaceMap(contract).TargetMethods.Contains(method));

    /// <summary>Whether code, or a class around it, waits for its first user.</summary>
    private bool IsWaiting(MemberInfo? part) => part is not null && (_waiting.Contains(part) || IsWaiting(part.DeclaringType));

    /// <summary>Whether the game can run this code.</summary>
    private bool IsLive(MemberInfo user)
    {
        if (IsWaiting(user))
            return false;
        // The compiler moves routines and lambdas into methods or classes of their own, whose names hold that of the method.
        return MovedMethod().Match($"{user.DeclaringType?.Name}.{user.Name}") is not { Success: true } moved
            || CodeUses.Outermost(user as Type ?? user.DeclaringType!).GetMember(moved.Groups[1].Value, CodeUses.Own) is not { Length: > 0 } origins
            || !Array.TrueForAll(origins, _waiting.Contains);
    }

    [GeneratedRegex(@"<(\w+)>")]
    private static partial Regex MovedMethod();
}
