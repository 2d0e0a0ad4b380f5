import type { RecordOf } from '#common/core/records.ts'

export type ListedDoc = Omit<RecordOf<'Doc'>, 'body_rich'>

/** A folder, a document, or a place outside of the library in which some of them lie, such as a space. */
export interface DocTreeNode {
  id: string
  node_type: 'FOLDER' | 'DOC' | 'PLACE'
  name: string
  /** Empty at the top. */
  parent_node_id: string
  doc?: ListedDoc
  folder?: RecordOf<'DocFolder'>
}

interface Contents {
  docs: readonly ListedDoc[]
  folders: readonly RecordOf<'DocFolder'>[]
  /** What the person calls the places that they see, by their ids. */
  places: ReadonlyMap<string, string>
}

const rank = { FOLDER: 0, PLACE: 1, DOC: 2 }

/** All documents that somebody reads, as they lie in folders and places: folders first, and each sort by name. */
export function getDocTree({ docs, folders, places }: Contents, language: string): DocTreeNode[] {
  const known = new Set(folders.map(({ id }) => id))
  const used = new Map<string, string>()
  function parentOf({ folder_id, scope_type, scope_id }: ListedDoc | RecordOf<'DocFolder'>) {
    if (folder_id && known.has(folder_id)) return folder_id
    const place = scope_type === 'WORKSPACE' ? undefined : places.get(scope_id)
    if (place === undefined) return '' // whoever was let into a document alone finds it at the top
    used.set(scope_id, place)
    return scope_id
  }
  const nodes = [
    ...folders.map((folder): DocTreeNode => {
      return { id: folder.id, node_type: 'FOLDER', name: folder.name, parent_node_id: parentOf(folder), folder }
    }),
    ...docs.map((doc): DocTreeNode => {
      return { id: doc.id, node_type: 'DOC', name: doc.title, parent_node_id: parentOf(doc), doc }
    }),
  ]
  for (const [id, name] of used) nodes.push({ id, node_type: 'PLACE', name, parent_node_id: '' })
  const { compare } = new Intl.Collator(language, { numeric: true })
  return nodes.sort((one, other) => rank[one.node_type] - rank[other.node_type] || compare(one.name, other.name))
}

export interface DocTreeRow {
  node: DocTreeNode
  depth: number
}

/** The rows that show while these folders and places are open. */
export function openRows(nodes: readonly DocTreeNode[], open: ReadonlySet<string>): DocTreeRow[] {
  const inside = new Map<string, DocTreeNode[]>()
  for (const node of nodes) {
    const beside = inside.get(node.parent_node_id)
    if (beside) beside.push(node)
    else inside.set(node.parent_node_id, [node])
  }
  const rows: DocTreeRow[] = []
  const toCome = (inside.get('') ?? []).map(node => ({ node, depth: 0 })).toReversed()
  for (let row = toCome.pop(); row; row = toCome.pop()) {
    rows.push(row)
    const { node, depth } = row
    if (open.has(node.id))
      for (const child of (inside.get(node.id) ?? []).toReversed()) toCome.push({ node: child, depth: depth + 1 })
  }
  return rows
}

/** What a node lies in, from the inside out. */
export function nodesAround(nodes: readonly DocTreeNode[], id: string) {
  const byId = new Map(nodes.map(node => [node.id, node]))
  const around: DocTreeNode[] = []
  for (let node = byId.get(byId.get(id)?.parent_node_id ?? ''); node; node = byId.get(node.parent_node_id))
    around.push(node)
  return around
}
