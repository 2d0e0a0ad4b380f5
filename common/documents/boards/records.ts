export type BoardScope = 'WORKSPACE' | 'SPACE' | 'FOLDER' | 'LIST'

/** Something on a whiteboard. Its place and size are pixels of the plane, from the top left in every language. */
export interface WhiteboardElement {
  id: string
  type: 'sticky' | 'shape'
  shape?: 'rect' | 'ellipse'
  x: number
  y: number
  w: number
  h: number
  /** Plain text. */
  textRich?: string
  style?: { color?: string; stroke?: string; fill?: string }
}

export interface WhiteboardContent {
  page: { width?: number; height?: number }
  /** What comes later lies over what comes before. */
  elements: WhiteboardElement[]
}

export interface MindMapNode {
  id: string
  text: string
  /** None of the one in the centre. */
  parentId: string | null
  order?: number
  collapsed?: boolean
}

export interface MindMapContent {
  /** The node in the centre. */
  rootId?: string | null
  nodes: MindMapNode[]
}

export type BoardContent = WhiteboardContent | MindMapContent

declare module '#common/core/records.ts' {
  interface Records {
    /** A whiteboard or a mind map. It lies in the place that its scope names. */
    Canvas: {
      scope_type: BoardScope
      scope_id: string
      type: 'WHITEBOARD' | 'MINDMAP'
      title: string
      /** For whoever made it and is let into it alone. */
      is_private: boolean
      member_emails?: string[]
      /** Counts the changes of the content. */
      version: number
      content_json: BoardContent
    }
  }
}
