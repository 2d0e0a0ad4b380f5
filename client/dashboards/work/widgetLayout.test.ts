/*
 * Holds readLayout to its repairs: unusable input gives the default layout, an emptied dashboard
 * stays empty, and every widget ends up with its own instanceId.
 */
import { expect, test } from 'vitest'
import { defaultLayout, readLayout } from '#client/dashboards/work/widgetLayout.ts'

const widget = { instanceId: 'a', type: 'priority-now', size: 'large' }

// A taken name gets the position of its entry until it is free. In the case with "a-2", the third
// entry stands at 2: "a" is taken, "a-2" too, so it becomes "a-2-2".
test.each<[what: string, stored: unknown, layout: unknown]>([
  ['nothing', null, defaultLayout()],
  ['no list', 'broken', defaultLayout()],
  ['nothing that is a widget', [{}, null, { type: ' ' }], defaultLayout()],
  ['a cleared dashboard', [], []],
  ['the same widget twice', [widget, widget], [widget, { ...widget, instanceId: 'a-1' }]],
  [
    'a name that another would get',
    [widget, { ...widget, instanceId: 'a-2' }, widget],
    [widget, { ...widget, instanceId: 'a-2' }, { ...widget, instanceId: 'a-2-2' }],
  ],
  [
    'neither name nor size',
    [widget, { type: 'priority-now', size: 'huge' }],
    [widget, { instanceId: 'priority-now-1', type: 'priority-now', size: 'wide' }],
  ],
])('a device that has kept %s', (_, stored, layout) => expect(readLayout(stored)).toEqual(layout))
