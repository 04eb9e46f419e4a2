namespace Tovari.Content;
internal static class MasterChecks { public static void Run(MasterBook book) { } }
