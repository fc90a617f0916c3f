/*
 * Keeps the live components in one row per type and walks the rows in order of their number.
 * Component.Refresh adds and removes them as they go live or not, and updates reach only those
 * that RunStarts has started. Removal leaves a hole, closed at the next RunUpdates, so that
 * indices hold while a row is walked. What is buried gets its last callbacks in RemoveDestroyed.
 * The lists are static and have no lock, so all calls must come from one thread.
 */
namespace Harrowdeep.Engine;

/// Calls the components' starts, updates and late updates, type by type, and removes what was destroyed.
static class Lifecycle
{
    /// The live components of one type.
    internal sealed class Row(int order)
    {
        public readonly int Order = order;
        public readonly List<Component?> Items = [];
        public bool HasUpdate,
            HasLateUpdate,
            HasHoles;
    }

    /// Where a component stands in its row, one up; 0 means nowhere.
    internal struct Slot
    {
        /// <summary>
        /// The third item has Place 3 and index 2. Counting from one lets a default Slot mean
        /// nowhere, which CopyFor relies on so that a copy does not claim the place of its model.
        /// </summary>
        public int Place;
    }

    /// <summary>
    /// Sorted by Order at all times; new rows wait in the second list until RunUpdates places them.
    /// </summary>
    static readonly List<Row> rows = [],
        newRows = [];
    /// <summary>
    /// May hold a component twice, when it was disabled and enabled again before its start;
    /// HasStarted makes the second entry harmless.
    /// </summary>
    static readonly List<Component> toStart = [];
    static readonly List<SceneObject> destroyedObjects = [];
    static readonly List<Component> destroyedComponents = [];

    /// Takes its place before the next updates: a type first seen during updates must not shift the rows under them.
    public static Row AddRow(int order)
    {
        var row = new Row(order);
        newRows.Add(row);
        return row;
    }

    public static void Add(Component component)
    {
        var type = component.Type;
        // Its Place stays 0, so a later Remove does nothing either.
        if (!type.HasSteps)
            return;
        type.Row.HasUpdate = type.HasUpdate;
        type.Row.HasLateUpdate = type.HasLateUpdate;
        type.Row.Items.Add(component);
        component.tick.Place = type.Row.Items.Count;
        if (!component.HasStarted)
            toStart.Add(component);
    }

    public static void Remove(Component component)
    {
        if (component.tick.Place == 0)
            return;
        var row = component.Type.Row;
        // Taking the item out would shift those behind it, so that their Places were wrong and a
        // walk under way skipped one.
        row.Items[component.tick.Place - 1] = null;
        row.HasHoles = true;
        component.tick.Place = 0;
    }

    public static void RunStarts()
    {
        // Starts that create components let those start in the same frame.
        for (var i = 0; i < toStart.Count; i++)
        {
            var component = toStart[i];
            // One that was disabled meanwhile is dropped here without loss: Add queues it again
            // when it goes live, as it has not started yet.
            if (component.IsDestroyed || !component.IsLive || component.HasStarted)
                continue;
            try
            {
                // Start sets HasStarted before it calls OnStart, so a component whose OnStart
                // throws is still updated and never started twice.
                component.Start();
            }
            catch (Exception e)
            {
                Guard.Report(component.GetType().Name + ".OnStart", e);
            }
        }
        toStart.Clear();
    }

    public static void RunUpdates()
    {
        foreach (var row in newRows)
            Place(row);
        newRows.Clear();
        for (var r = 0; r < rows.Count; r++)
        {
            var row = rows[r];
            // Comes before the check for updates, so that rows with only late updates are closed
            // too.
            if (row.HasHoles)
                Close(row);
            if (!row.HasUpdate)
                continue;
            // The count is taken once: what joins this row during the walk waits for the next
            // frame. The list cannot shrink meanwhile, as removal only writes null.
            for (int i = 0, n = row.Items.Count; i < n; i++)
            {
                if (row.Items[i] is not { HasStarted: true } component)
                    continue;
                try
                {
                    component.Update();
                }
                catch (Exception e)
                {
                    Guard.Report(component.GetType().Name + ".OnUpdate", e);
                }
            }
        }
    }

    public static void RunLateUpdates()
    {
        // Neither places new rows nor closes holes: a type first seen in this frame's updates gets
        // its late updates from the next frame on.
        for (var r = 0; r < rows.Count; r++)
        {
            var row = rows[r];
            if (!row.HasLateUpdate)
                continue;
            for (int i = 0, n = row.Items.Count; i < n; i++)
            {
                if (row.Items[i] is not { HasStarted: true } component)
                    continue;
                try
                {
                    component.LateUpdate();
                }
                catch (Exception e)
                {
                    Guard.Report(component.GetType().Name + ".OnLateUpdate", e);
                }
            }
        }
    }

    public static void Bury(SceneObject destroyed) => destroyedObjects.Add(destroyed);

    public static void Bury(Component destroyed) => destroyedComponents.Add(destroyed);

    public static void RemoveDestroyed()
    {
        // An OnDestroy may destroy more: those go in the same pass.
        for (var i = 0; i < destroyedComponents.Count; i++)
            if (destroyedComponents[i].Object.Forget(destroyedComponents[i]))
                destroyedComponents[i].Finish();
        destroyedComponents.Clear();
        for (var i = 0; i < destroyedObjects.Count; i++)
            destroyedObjects[i].Finish();
        destroyedObjects.Clear();
        // The objects' Finish may have buried more components after their list was emptied. Both
        // lists are clear of finished entries by now, so nothing is finished twice by the repeat.
        if (destroyedComponents.Count > 0)
            RemoveDestroyed();
        ComponentType.ForgetDestroyed();
    }

    static void Place(Row row)
    {
        var at = rows.Count;
        // Stops behind rows of the same number, so equal ones keep the order in which they came: a
        // new 0 among 0, 0, 5 goes to index 2.
        while (at > 0 && rows[at - 1].Order > row.Order)
            at--;
        rows.Insert(at, row);
    }

    static void Close(Row row)
    {
        var to = 0;
        for (var i = 0; i < row.Items.Count; i++)
            if (row.Items[i] is { } component)
            {
                // Moves the living forward in their order. From A, null, C, the C goes to index 1
                // and gets Place 2, and the one item left over is cut off below.
                row.Items[to++] = component;
                component.tick.Place = to;
            }
        row.Items.RemoveRange(to, row.Items.Count - to);
        row.HasHoles = false;
    }
}
