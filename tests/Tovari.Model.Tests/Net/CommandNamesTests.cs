using System.Runtime.Serialization;
using Newtonsoft.Json.Serialization;

namespace Tovari;

/// <summary>
/// In JSON messages, clients and servers find fields by name, so a renamed field would lose its value without an error.
/// Each line of <c>WireNames.txt</c> contains a type and its fields in the order in which they are sent. Change the file only
/// together with the protocol.
/// </summary>
public class CommandNamesTests
{
    [Fact]
    public void Serialized_names_of_commands_and_records_match_the_protocol()
    {
        var expected = File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "Net", "WireNames.txt"));
        var found = typeof(WireTypeAttribute).Assembly.GetTypes().Where(IsSerializedByNames).Select(GetTypeAndFieldNames).Order(StringComparer.Ordinal).ToList();
        // Not Assert.Equal, because it shortens the lines, and a new one has to be copied to the file.
        Assert.True(found.SequenceEqual(expected), string.Join('\n',
            ["WireNames.txt differs or isn't sorted:", .. expected.Except(found).Select(static line => "- " + line), .. found.Except(expected).Select(static line => "+ " + line)]));
    }

    private static bool IsSerializedByNames(Type type) =>
        type.IsDefined(typeof(WireTypeAttribute), inherit: true)
        && type is { IsAbstract: false, ContainsGenericParameters: false }
        && !type.IsAssignableTo(typeof(ISerializable))
        && SerializeUtils.GetSerializeSettings().ContractResolver!.ResolveContract(type) is JsonObjectContract { Converter: null };

    private static string GetTypeAndFieldNames(Type type)
    {
        SerializeUtils.binder.BindToName(type, out _, out var name);
        var contract = (JsonObjectContract)SerializeUtils.GetSerializeSettings().ContractResolver!.ResolveContract(type);
        return string.Join(' ', [name, .. contract.Properties.Where(static member => !member.Ignored).Select(static member => member.PropertyName)]);
    }
}
