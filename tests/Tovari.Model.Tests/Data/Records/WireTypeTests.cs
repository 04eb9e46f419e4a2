using Newtonsoft.Json.Serialization;

namespace Tovari;

public class WireTypeTests
{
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

    /// <summary>Full names travel, so a class that took its namespace from its folder would be unknown to every peer.</summary>
    [Fact]
    public void No_namespace_follows_a_folder() =>
        Assert.DoesNotContain(typeof(WireTypeAttribute).Assembly.GetTypes(), t => t.Namespace?.StartsWith("Tovari.") == true);
}
