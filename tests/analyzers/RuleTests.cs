/*
 * Checks our rules for game code by compiling short lines and comparing the ids of the complaints.
 * Method wraps a line in a small set of classes, GameCode compiles the result, and each test
 * expects either exactly one id or none. Where a fix exists, its output is compared as text and
 * checked once more.
 */
namespace Tamsel.Analyzers.Tests;

public class RuleTests
{
    /// <summary>
    /// The wrapped classes offer a member for each kind of value: engine classes, an interface of
    /// components, a type parameter, and plain objects such as Texts. They have to compile without
    /// any warning of their own, since most tests compare the whole list of complaints. With two
    /// dollar signs, single braces are plain text and only the doubled ones insert the line.
    /// </summary>
    private static string Method(string line) => $$"""
        interface ICanOpen : IComponent { void Open(); }
        class Lid : Behaviour, ICanOpen { public bool closed; public void Open() { } }
        class Box : Behaviour
        {
            public Lid? lid; public Component? part; public ICanOpen? opener; public SceneObject? other; public string? text; public Texts? texts;
            public readonly List<Lid> lids = [];
            public Lid Make() => new();
            public T? First<T>() where T : Component => null;
            public object? Try<T>(T? it) where T : EngineObject
            {
                {{line}}
                return null;
            }
        }
        class Texts { public Lid? lid; }
        """;

    /// <summary>
    /// Each pair holds a line and its mended form. A line such as "lid ??= Make();" has to be
    /// written out as an assignment, because OrNull can't stand on the left of it.
    /// </summary>
    [Theory]
    [InlineData("if (lid == null) { }", "if (!lid.Exists()) { }")]
    [InlineData("if (null != lid) { }", "if (lid.Exists()) { }")]
    [InlineData("if (opener is null) { }", "if (!opener.Exists()) { }")]
    [InlineData("if (it is not null) { }", "if (it.Exists()) { }")]
    [InlineData("if (lid is { } found) found.Open();", "if (lid.OrNull() is { } found) found.Open();")]
    [InlineData("if (lid is { closed: true }) { }", "if (lid.OrNull() is { closed: true }) { }")]
    [InlineData("if (lid is Lid same) same.Open();", "if (lid.OrNull() is Lid same) same.Open();")]
    [InlineData("lid?.Open();", "lid.OrNull()?.Open();")]
    [InlineData("this.lid?.Open();", "this.lid.OrNull()?.Open();")]
    [InlineData("(part as Lid)?.Open();", "(part as Lid).OrNull()?.Open();")]
    [InlineData("lids.Find(l => l.closed)?.Open();", "lids.Find(l => l.closed).OrNull()?.Open();")]
    [InlineData("First<Lid>()?.Open();", "First<Lid>().OrNull()?.Open();")]
    [InlineData("other = other ?? SceneObject;", "other = other.OrNull() ?? SceneObject;")]
    [InlineData("lid ??= Make();", "lid = lid.OrNull() ?? Make();")]
    [InlineData("_ = lid switch { null => 1, _ => 2 };", "_ = lid.OrNull() switch { null => 1, _ => 2 };")]
    public async Task Null_tests_on_engine_objects_are_refused_and_mended(string line, string mended)
    {
        // Exactly one complaint: a second one, even from the compiler, would fail.
        Assert.Equal([NullTests.Id], await GameCode.Complaints(Method(line)));
        // The whole text is compared, so the fix must not touch spaces or anything around the
        // line.
        Assert.Equal(Method(mended), await GameCode.Mended(Method(line)));
        Assert.DoesNotContain(NullTests.Id, await GameCode.Complaints(Method(mended)));
    }

    /// <summary>
    /// Here the test for null is hidden in a nested pattern, a case, a tuple, a type or a default
    /// value. These tests ask only for the complaint and not for a fix.
    /// </summary>
    [Theory]
    [InlineData("if (texts is { lid: null }) { }")]
    [InlineData("switch (lid) { case null: break; }")]
    [InlineData("if ((lid, 1) is (null, 1)) { }")]
    [InlineData("if (lid is object) { }")]
    [InlineData("while (lid != default) { }")]
    public async Task Null_tests_without_a_simple_fix_are_refused_too(string line) =>
        Assert.Equal([NullTests.Id], await GameCode.Complaints(Method(line)));

    /// <summary>
    /// What Get, Find or GetInParents just returned may be tested directly, unlike a stored field.
    /// A type test is allowed if it can tell types apart: part is a Component, so asking whether it
    /// is a Lid makes sense, while "lid is Lid" above only asks for null.
    /// </summary>
    [Theory]
    [InlineData("SceneObject.Find(\"Lid\")?.Get<Lid>()?.Open();")]
    [InlineData("if (Get<Lid>() is { } found) found.Open();")]
    [InlineData("if (Get<Lid>() == null) { }")]
    [InlineData("if (ReferenceEquals(lid, null)) { }")]
    [InlineData("(Get<Lid>() ?? GetInParents<Lid>())?.Open();")]
    [InlineData("if (part is Lid { closed: true } found) found.Open();")]
    [InlineData("if (lid.Exists() && lid != other.OrNull()?.Get<Lid>()) lid.Open();")]
    [InlineData("if (text is null || texts?.lid == lid) { }")]
    public async Task Fresh_results_of_the_engine_and_other_objects_may_be_tested(string line) =>
        Assert.Empty(await GameCode.Complaints(Method(line)));

    /// <summary>
    /// The fourth line never calls Task.Delay by name but only stores it, which has to be noticed
    /// too.
    /// </summary>
    [Theory]
    [InlineData("Task.Delay(10).Wait();")]
    [InlineData("Thread.Sleep(10);")]
    [InlineData("_ = DateTime.Now;")]
    [InlineData("Func<int, Task> wait = Task.Delay; wait(1);")]
    [InlineData("_ = DateTimeOffset.UtcNow.Year;")]
    public async Task The_machines_time_is_refused(string line)
    {
        Assert.Equal([MachineTime.Id], await GameCode.Complaints(Method(line)));
        Assert.DoesNotContain(MachineTime.Id,
            await GameCode.Complaints(Method($"\n#pragma warning disable {MachineTime.Id} // the clock itself\n{line}\n")));
    }

    [Fact]
    public async Task Authored_fields_need_no_value_in_code_and_others_do()
    {
        // Warnings remain for the runtime field, the private field (two: it is also never set) and the static field.
        Assert.Equal(["CS8618", "CS0649", "CS8618", "CS8618"], await GameCode.Complaints("""
            public class Door : Behaviour
            {
                public Door next;
                [Authored] private Door _other;
                [Authored] private int _unused;
                [Runtime] public Door last;
                private Door _own;
                public object Use() => new object[] { _other, _own };
                public static Door First;
            }
            """));
        // This class is no Behaviour. One complaint is expected, although both a public field and
        // a property are left without a value.
        Assert.Equal(["CS8618"], await GameCode.Complaints("""
            class Door
            {
                public Door() { }
                public string name;
                public string Title { get; set; }
            }
            """));
    }
}
