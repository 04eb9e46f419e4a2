using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Tovari;

public class WireTypeTests
{
    private const BindingFlags FieldFlags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Without this test, a class without a usable constructor would only fail when it is first deserialized.</summary>
    [Fact]
    public void Every_class_with_WireType_can_be_serialized()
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
            // Captured parameters of primary constructors become fields whose names end like this. They must not be serialized.
            Assert.DoesNotContain(form.Properties, p => p.PropertyName!.EndsWith(">P"));
        });
    }

    /// <summary>Reading null keeps the value from the constructor, so a field with an initial value could never be received as null.</summary>
    [Fact]
    public void Nullable_fields_of_wire_types_are_null_by_default()
    {
        var (resolver, nullability) = (SerializeUtils.GetSerializeSettings().ContractResolver!, new NullabilityInfoContext());
        var fields = typeof(WireTypeAttribute).Assembly.GetTypes()
            .Where(static t => t.IsDefined(typeof(WireTypeAttribute), true) && !t.IsAbstract && !t.IsGenericTypeDefinition)
            .Select(resolver.ResolveContract).OfType<JsonObjectContract>().Where(static form => form.Converter == null)
            .SelectMany(static form => form.Properties, static (form, member) => (Form: form, Member: member, Field: member.DeclaringType!.GetField(member.UnderlyingName!, FieldFlags)!))
            .Where(it => nullability.Create(it.Field).ReadState == NullabilityState.Nullable).ToList();

        Assert.NotEmpty(fields);
        Assert.All(fields, static it => Assert.Null(it.Member.ValueProvider!.GetValue(it.Form.DefaultCreator!())));
    }

    /// <summary>
    /// Messages omit the namespace <c>Tovari</c> but not, for example, <c>Tovari.Battle</c>. A class that moves to such a namespace would get another
    /// name in messages.
    /// </summary>
    [Fact]
    public void No_namespace_is_named_after_a_folder() =>
        Assert.DoesNotContain(typeof(WireTypeAttribute).Assembly.GetTypes(), t => t.Namespace?.StartsWith("Tovari.") == true);
}
