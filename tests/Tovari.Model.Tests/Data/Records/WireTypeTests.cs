using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Tovari;

public class WireTypeTests
{
    private const BindingFlags Fields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>A class that breaks the rules would only fail when the server first sends or gets it.</summary>
    [Fact]
    public void Every_class_that_is_marked_for_the_wire_can_travel()
    {
        var resolver = SerializeUtils.GetSerializeSettings().ContractResolver!;
        var types = typeof(WireTypeAttribute).Assembly.GetTypes()
            .Where(t => t.IsDefined(typeof(WireTypeAttribute), true) && !t.IsAbstract && !t.IsGenericTypeDefinition).ToList();

        Assert.NotEmpty(types);
        Assert.All(types, type =>
        {
            var contract = resolver.ResolveContract(type);
            if (contract is not JsonObjectContract { Converter: null } form)
                return;
            Assert.NotNull(form.DefaultCreator?.Invoke());
            Assert.DoesNotContain(form.Properties, p => p.PropertyName!.EndsWith(">P"));
        });
    }

    /// <summary>A null in a message leaves the field as the constructor made it, so another value there could never be taken back.</summary>
    [Fact]
    public void What_may_be_null_begins_as_null()
    {
        var (resolver, nullability) = (SerializeUtils.GetSerializeSettings().ContractResolver!, new NullabilityInfoContext());
        var fields = typeof(WireTypeAttribute).Assembly.GetTypes()
            .Where(static t => t.IsDefined(typeof(WireTypeAttribute), true) && !t.IsAbstract && !t.IsGenericTypeDefinition)
            .Select(resolver.ResolveContract).OfType<JsonObjectContract>().Where(static form => form.Converter == null)
            .SelectMany(static form => form.Properties, static (form, member) => (Form: form, Member: member, Field: member.DeclaringType!.GetField(member.UnderlyingName!, Fields)!))
            .Where(it => nullability.Create(it.Field).ReadState == NullabilityState.Nullable).ToList();

        Assert.NotEmpty(fields);
        Assert.All(fields, static it => Assert.Null(it.Member.ValueProvider!.GetValue(it.Form.DefaultCreator!())));
    }

    /// <summary>Full names travel, so a class that took its namespace from its folder would be unknown to every peer.</summary>
    [Fact]
    public void No_namespace_follows_a_folder() =>
        Assert.DoesNotContain(typeof(WireTypeAttribute).Assembly.GetTypes(), t => t.Namespace?.StartsWith("Tovari.") == true);
}
