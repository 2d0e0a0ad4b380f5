import { drawIcon } from '#client/ui/icons/drawing/drawIcon.ts'
import { circleNode, type Drawing, pathNodes } from '#client/ui/icons/drawing/nodes.ts'

/** Things whose lower right corner is open. */
const parts = {
  award: [circleNode(11, 8.5, 6), ...pathNodes('M7.5 14 6 22l4.5-2.4')],
  bell: pathNodes('M18.5 11V9a6.5 6.5 0 0 0-13 0c0 4.6-1.4 6.4-2.8 8H11', 'M9.5 20.5a2.4 2.4 0 0 0 2 1'),
  calendar: pathNodes('M21 11V6a2 2 0 0 0-2-2H5a2 2 0 0 0-2 2v13a2 2 0 0 0 2 2h6', 'M8 2v4m8-4v4', 'M3 10h18'),
  cloud: pathNodes('M11 19H9a7 7 0 1 1 6.7-9h1.8a4.5 4.5 0 0 1 3.6 1.8'),
  copy: pathNodes(
    'M11 22h-1a2 2 0 0 1-2-2V10a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v1',
    'M4 16a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2',
  ),
  file: pathNodes('M12 3H4v18h7M12 3v6h7m-7-6 7 6v2'),
  folder: pathNodes('M11 20H4a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2h4l2.5 3H20a2 2 0 0 1 2 2v3'),
  list: pathNodes('M3 5h18M3 12h9m-9 7h7'),
  mail: pathNodes('M22 11V6a2 2 0 0 0-2-2H4a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h7', 'm2.5 7 9.5 6 9.5-6'),
  message: pathNodes('M21 11V6a2 2 0 0 0-2-2H5a2 2 0 0 0-2 2v15l4-4h4'),
  monitor: pathNodes('M22 11V5a2 2 0 0 0-2-2H4a2 2 0 0 0-2 2v10a2 2 0 0 0 2 2h7', 'M8 21h3.5'),
  shield: pathNodes('M20 11V6l-8-3.5L4 6v6c0 5 3.2 8 7 9.5'),
  user: [circleNode(10, 7.5, 4), ...pathNodes('M3 21v-1a6 6 0 0 1 6-6h2')],
} satisfies Record<string, Drawing>

/** What stands in that corner. */
const badges = {
  alert: pathNodes('M18 13.5v5m0 3.4h.1'),
  board: pathNodes('M14.5 14v7m3.7-7v4m3.7-4v6'),
  check: pathNodes('m13.8 18.2 2.9 2.9 5.5-6'),
  clock: [circleNode(18, 18, 4), ...pathNodes('M18 15.5V18l2 1')],
  close: pathNodes('m15 15 6.5 6.5m0-6.5L15 21.5'),
  cog: [
    circleNode(18, 18, 2.3),
    ...pathNodes('M18 13.6v2m0 4.8v2M14.2 15.8l1.7 1m4.2 2.4 1.7 1m0-4.4-1.7 1m-4.2 2.4-1.7 1'),
  ],
  coin: pathNodes('M14 16c0-1 1.8-1.8 4-1.8s4 .8 4 1.8-1.8 1.8-4 1.8-4-.8-4-1.8v4.2c0 1 1.8 1.8 4 1.8s4-.8 4-1.8V16'),
  down: pathNodes('M18 14v8m-3.5-3.5L18 22l3.5-3.5'),
  left: pathNodes('M22.5 18H14m3.5-3.5L14 18l3.5 3.5'),
  minus: pathNodes('M14 18h8'),
  play: pathNodes('m15.5 14 6 4-6 4Z'),
  plus: pathNodes('M18 13v9m-4.5-4.5h9'),
  question: pathNodes('M15.7 15.6a2.4 2.4 0 1 1 3.5 2.3c-.8.4-1.2.8-1.2 1.5m0 2.7h.1'),
  quote: pathNodes('M14 15.5h2.5V19a2 2 0 0 1-2 2m5-5.5H22V19a2 2 0 0 1-2 2'),
  right: pathNodes('M13.5 18H22m-3.5-3.5L22 18l-3.5 3.5'),
  search: [circleNode(17.3, 17, 3.2), ...pathNodes('m19.8 19.5 2.4 2.4')],
  up: pathNodes('M18 22v-8m-3.5 3.5L18 14l3.5 3.5'),
} satisfies Record<string, Drawing>

/** A thing with a small sign in its corner: a folder with a clock. */
export const drawBadgedIcon = (name: string, part: keyof typeof parts, badge: keyof typeof badges) =>
  drawIcon(name, [...parts[part], ...badges[badge]])
