namespace Tamsel.Builder; static class Program { static int Main() => 0; }
