namespace Harrowdeep;

/// Stands where a file's texts are read only by those who run a sea: they stay English.
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
sealed class ForOperatorsAttribute : Attribute;
