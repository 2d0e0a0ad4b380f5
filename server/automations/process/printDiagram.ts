import type { exportProcessPdf as declared, PrintedDiagram } from '#common/automations/process/functions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { directionOf } from '#common/core/text/language.ts'
import type { Reading } from '#server/core/feature.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import { printPdf } from '#server/core/outside/browser.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import type { Settings } from '#server/core/settings.ts'

const LINE_HEIGHT = 20

function shapeOf({ kind, width: w, height: h }: PrintedDiagram['nodes'][0]) {
  switch (kind) {
    case 'decision':
    case 'approval':
      return `<path d="M${w / 2} 0L${w} ${h / 2}L${w / 2} ${h}L0 ${h / 2}Z"/>`
    case 'form':
      return `<path d="M16 0H${w}L${w - 16} ${h}H0Z"/>`
    case 'join':
      return `<circle cx="${w / 2}" cy="${h / 2}" r="${w / 2}"/>`
    default:
      return `<rect width="${w}" height="${h}" rx="${kind === 'terminal' ? h / 2 : 2}"/>`
  }
}

const textAt = (x: number, y: number, text: string, style = '') =>
  `<text x="${x}" y="${y}" ${style}>${escapeHtml(text)}</text>`

/** A page with the diagram as large as it fits, and what belongs to the process on those after it. */
function diagramPage({ title, language, width, height, nodes, edges, inventory }: PrintedDiagram) {
  const on = (active: boolean) => (active ? 'class="on"' : '')
  // What is passed lies on top where two ways meet.
  const sorted = edges.toSorted((one, other) => Number(one.active) - Number(other.active))
  const ways = sorted.map(({ points, active, label }) => {
    const end = points.at(-1)
    const line = points.map(({ x, y }, at) => `${at ? 'L' : 'M'}${x} ${y}`).join('')
    const tip = end && `M${end.x - 4} ${end.y - 6}L${end.x} ${end.y}L${end.x + 4} ${end.y - 6}`
    return `<g ${on(active)}><path class="way" d="${line}${tip ?? ''}"/>${label ? textAt(label.x, label.y, label.text, 'class="choice"') : ''}</g>`
  })
  const shapes = nodes.map(node => {
    const top = node.height / 2 - ((node.lines.length - 1) * LINE_HEIGHT) / 2
    const lines = node.lines.map((line, at) => textAt(node.width / 2, top + at * LINE_HEIGHT, line))
    return `<g ${on(node.active)} transform="translate(${node.x} ${node.y})">${shapeOf(node)}${lines.join('')}</g>`
  })
  return `<!doctype html><html lang="${language}" dir="${directionOf(language)}"><meta charset="utf-8"><style>
  @page { size: A4 ${width > height ? 'landscape' : 'portrait'}; margin: 14mm }
  body { margin: 0; font: 10pt/1.5 Inter, Vazirmatn; color: #16181d }
  h1 { margin: 0 0 6mm; font-size: 16pt; line-height: 1.3 }
  svg { display: block; margin: 0 auto; max-width: 100%; max-height: ${width > height ? 150 : 235}mm }
  text { font: 500 15px Inter, Vazirmatn; text-anchor: middle; dominant-baseline: central; fill: #16181d }
  .choice { font-size: 13px; fill: #5b606b }
  rect, path { fill: #fff; stroke: #9a9ea8 } .way { fill: none; stroke-width: 1.25 } circle { fill: #9a9ea8 }
  .on > path, .on > rect { stroke: #b3401a } .on > circle { fill: #b3401a }
  ul { break-before: page; margin: 0; padding: 0; list-style: none; white-space: pre-wrap }
  </style><h1 dir="auto">${escapeHtml(title)}</h1>
  <svg viewBox="0 0 ${width} ${height}" width="${width}">${ways.join('')}${shapes.join('')}</svg>
  ${inventory.length ? `<ul>${inventory.map(line => `<li dir="auto">${escapeHtml(line)}</li>`).join('')}</ul>` : ''}</html>`
}

/** Whoever wants a hundred at once keeps nobody else's waiting. */
const inTurn = fewForEach(1)

export const serveDiagrams =
  (settings: Settings) =>
  ({ diagram }: InputOf<typeof declared>, { caller }: Reading): Promise<AnswerOf<typeof declared>> =>
    inTurn(caller.account, async () => ({
      pdf: (await printPdf(settings, diagramPage(diagram), caller.account)).toString('base64'),
    }))
