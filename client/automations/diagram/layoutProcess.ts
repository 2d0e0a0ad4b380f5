import ELK, { type ElkExtendedEdge, type ElkNode } from 'elkjs/lib/elk-api.js'
import workerUrl from 'elkjs/lib/elk-worker.min.js?url&no-inline'
import type { Measure, ProcessEdge, ProcessGraph, ProcessNode, Side } from '#client/automations/diagram/processGraph.ts'

export interface Point {
  x: number
  y: number
}
export interface Drawing {
  width: number
  height: number
  nodes: (ProcessNode & Point)[]
  edges: (ProcessEdge & { points: Point[]; labelAt?: Point & { width: number; height: number } })[]
}

const options = {
  'elk.algorithm': 'layered',
  'elk.direction': 'DOWN',
  'elk.edgeRouting': 'ORTHOGONAL',
  'elk.padding': '[top=18,left=20,bottom=18,right=20]',
  'elk.spacing.nodeNode': '32',
  'elk.layered.spacing.nodeNodeBetweenLayers': '40',
  'elk.layered.spacing.edgeNodeBetweenLayers': '18',
  'elk.edgeLabels.placement': 'CENTER',
  'elk.layered.considerModelOrder.strategy': 'NODES_AND_EDGES',
}

const LABEL_HEIGHT = 22

const portOf = (node: string, side: Side) => node + side

function toChild({ id, width, height }: ProcessNode): ElkNode {
  const places: [Side, number, number][] = [
    ['NORTH', width / 2, 0],
    ['SOUTH', width / 2, height],
    ['WEST', 0, height / 2],
    ['EAST', width, height / 2],
  ]
  return {
    id,
    width,
    height,
    layoutOptions: { 'elk.portConstraints': 'FIXED_POS' },
    ports: places.map(([side, x, y]) => ({
      id: portOf(id, side),
      x,
      y,
      width: 0,
      height: 0,
      layoutOptions: { 'elk.port.side': side },
    })),
  }
}

let engine: { elk: InstanceType<typeof ELK>; isLost: Promise<never> } | undefined

/** Its worker may not load, as without a connection: nobody would hear of that otherwise. */
function openEngine() {
  const worker = new Worker(workerUrl)
  const isLost = new Promise<never>((_, reject) => {
    worker.addEventListener('error', ({ message }) => reject(new Error(message || 'The worker was not loaded.')))
  })
  isLost.catch(() => {}) // also where no diagram waits for it
  return { elk: new ELK({ workerFactory: () => worker }), isLost }
}

/** Finds a place for everything in a process. It counts in a worker, which all diagrams share. */
export async function layoutProcess({ nodes, edges }: ProcessGraph, measure: Measure): Promise<Drawing> {
  const { elk, isLost } = (engine ??= openEngine())
  const asked = elk.layout({
    id: 'process',
    layoutOptions: options,
    children: nodes.map(toChild),
    edges: edges.map(({ id, from, to, side, label }) => ({
      id,
      sources: [portOf(from, side)],
      targets: [portOf(to, 'NORTH')],
      labels: label
        ? [{ id: `${id}label`, text: label, width: Math.ceil(measure(label)) + 12, height: LABEL_HEIGHT }]
        : [],
    })),
  })
  const graph: ElkNode = await Promise.race([asked, isLost]).catch((error: unknown) => {
    elk.terminateWorker()
    engine = undefined // the next diagram tries again
    throw error
  })
  const laidOut = new Map([...(graph.children ?? []), ...(graph.edges ?? [])].map(each => [each.id, each]))
  return {
    width: graph.width ?? 0,
    height: graph.height ?? 0,
    nodes: nodes.map(node => {
      const { x = 0, y = 0 } = laidOut.get(node.id) as ElkNode
      return { ...node, x, y }
    }),
    edges: edges.map(edge => {
      const { sections = [], labels = [] } = laidOut.get(edge.id) as ElkExtendedEdge
      const points = sections.flatMap(({ startPoint, bendPoints = [], endPoint }) => [
        startPoint,
        ...bendPoints,
        endPoint,
      ])
      const [label] = labels
      const labelAt = label && { x: label.x ?? 0, y: label.y ?? 0, width: label.width ?? 0, height: label.height ?? 0 }
      return { ...edge, points, labelAt }
    }),
  }
}
