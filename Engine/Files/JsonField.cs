using System.Linq.Expressions;
using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Harrowdeep.Engine;

/// A field of a record. Reflection reaches it at first: code of its own is quicker, but takes room and time to make, and most fields
/// are not asked often enough in the life of a process.
sealed class JsonField(FieldInfo info)
{
    const int UsesThatPay = 500;

    Func<object, object?> get = info.GetValue;
    Action<object, object?> set = info.SetValue;
    JsonShape? shape;
    int uses;

    public JsonEncodedText Name { get; } = JsonEncodedText.Encode(info.Name);
    public byte[] Utf8 { get; } = Encoding.UTF8.GetBytes(info.Name);
    public JsonShape Shape => shape ??= JsonShape.Of(info.FieldType); // late, for records that contain their own kind

    public object? Get(object record)
    {
        CountUse();
        return get(record);
    }

    public void Set(object record, object? value)
    {
        CountUse();
        set(record, value);
    }

    void CountUse()
    {
        if (++uses == UsesThatPay)
            Compile();
    }

    void Compile()
    {
        var (record, value) = (Expression.Parameter(typeof(object)), Expression.Parameter(typeof(object)));
        var place = Expression.Field(Expression.Convert(record, info.DeclaringType!), info);
        get = Expression.Lambda<Func<object, object?>>(Expression.Convert(place, typeof(object)), record).Compile();
        // A boxed struct must be changed inside its box: reflection does that, compiled code would change a copy.
        if (!info.DeclaringType!.IsValueType)
            set = Expression
                .Lambda<Action<object, object?>>(Expression.Assign(place, Expression.Convert(value, info.FieldType)), record, value)
                .Compile();
    }
}
