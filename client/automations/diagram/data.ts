import type { Drawing } from '#client/automations/diagram/layoutProcess.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { exportProcessPdf, type PrintedDiagram } from '#common/automations/process/functions.ts'

const { exportProcessPdf: print } = callable({ exportProcessPdf })

interface Printed extends Pick<PrintedDiagram, 'title' | 'language'> {
  drawing: Drawing
  passed: ReadonlySet<string>
  inventory: readonly string[]
}

/** The diagram as a PDF, with the way that somebody has tried. */
export async function printProcess({ title, language, drawing, passed, inventory }: Printed) {
  const { width, height, nodes, edges } = drawing
  const { pdf } = await print({
    diagram: {
      title,
      language,
      width,
      height,
      inventory: [...inventory],
      nodes: nodes.map(({ id, x, y, width, height, kind, lines, detailLines }) => {
        return { x, y, width, height, kind, lines: [...lines, ...detailLines], active: passed.has(id) }
      }),
      edges: edges.map(({ id, points, label, labelAt }) => ({
        points: points.map(({ x, y }) => ({ x, y })),
        active: passed.has(id),
        ...(labelAt && { label: { x: labelAt.x + labelAt.width / 2, y: labelAt.y + labelAt.height / 2, text: label } }),
      })),
    },
  })
  return new Blob([Uint8Array.from(atob(pdf), letter => letter.charCodeAt(0))], { type: 'application/pdf' })
}
