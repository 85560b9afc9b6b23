using System.Runtime.CompilerServices;

[assembly: InternalsVisibleTo("Tamsel.Engine.Tests")]
[assembly: InternalsVisibleTo("Tamsel.Core.Tests")]
[assembly: InternalsVisibleTo("Tamsel.Benchmarks")]
[assembly: InternalsVisibleTo("Tamsel.Builder")]
[assembly: InternalsVisibleTo("Tamsel.Builder.Tests")]
[assembly: InternalsVisibleTo("Tamsel.Tests.Host")]
