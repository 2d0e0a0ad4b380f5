import { z } from 'zod'
import {
  CANVAS_TYPES,
  emptyContent,
  isMindMap,
  LONGEST_PART,
  MOST_PARTS,
  textsOf,
} from '#common/documents/boards/boardContent.ts'
import * as functions from '#common/documents/boards/functions.ts'
import { member, on } from '#server/core/access.ts'
import { wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, someOf } from '#server/core/inputs.ts'

const pixels = z.number().min(-100_000).max(100_000)
const size = z.number().min(1).max(100_000)
const colour = z.string().max(100).optional()
const partsOf = <Part extends z.ZodType<{ id: string }>>(part: Part) =>
  z
    .array(part)
    .max(MOST_PARTS)
    .refine(
      parts => new Set(parts.map(each => each.id)).size === parts.length,
      'Two parts of a board have the same id.',
    )

const whiteboard = z.looseObject({
  page: z.looseObject({ width: size.optional(), height: size.optional() }),
  elements: partsOf(
    z.looseObject({
      id,
      type: z.enum(['sticky', 'shape']),
      shape: z.enum(['rect', 'ellipse']).optional(),
      x: pixels,
      y: pixels,
      w: size,
      h: size,
      textRich: z.string().max(LONGEST_PART).optional(),
      style: z.looseObject({ color: colour, stroke: colour, fill: colour }).optional(),
    }),
  ),
})
const mindMap = z.looseObject({
  rootId: id.nullish(),
  nodes: partsOf(
    z.looseObject({
      id,
      text: z.string().max(LONGEST_PART),
      parentId: id.nullable(),
      order: z.number().optional(),
      collapsed: z.boolean().optional(),
    }),
  ),
})

/** A search looks at so much of what is written on a board. */
const SEARCHED = 50_000

const around = { WORKSPACE: 'Workspace', SPACE: 'Space', FOLDER: 'Folder', LIST: 'List' } as const
const scope = {
  scope_type: z.enum(['WORKSPACE', 'SPACE', 'FOLDER', 'LIST']),
  scope_id: id,
  type: z.enum(CANVAS_TYPES),
  title: z.string().trim().min(1).max(255),
  is_private: z.boolean(),
}
const content_json = z.union([whiteboard, mindMap])
const workspace_id = z.string().optional()

export default feature(functions, f => {
  f.record('Canvas', {
    fields: { ...scope, member_emails: someOf(email).optional(), version: z.int(), content_json },
    serverOnly: ['scope_type', 'scope_id', 'type', 'version', 'content_json'],
    parent: ({ scope_type, scope_id }) => [around[scope_type], scope_type === 'WORKSPACE' ? '' : scope_id],
    read: 'VIEW',
    write: 'EDIT',
    isPrivate: ({ is_private }) => is_private,
    search: ['title', ({ content_json: content }) => [textsOf(content).join('\n').slice(0, SEARCHED)]],
    asWritten: ['content_json'],
    projections: { canvas_list: { without: ['content_json'] } },
    found: ({ title }) => ({ kind: 'canvas', title }),
    sample: { scope_type: 'LIST', scope_id: 'sample-List' },
  })
  f.function(
    'createCanvas',
    { input: { ...scope, workspace_id }, access: member, once: 'CANVAS' },
    async ({ scope_type, scope_id: named, type, title, is_private }, c) => {
      const scope_id = scope_type === 'WORKSPACE' ? c.caller.workspace : named
      await c.check(around[scope_type], scope_id, 'EDIT')
      const board = { scope_type, scope_id, type, title, is_private, version: 1, content_json: emptyContent(type) }
      return { canvas: await c.asSystem.create('Canvas', board) }
    },
  )
  f.function(
    'updateCanvasContent',
    {
      input: { workspace_id, canvas_id: id, base_version: z.int(), content_json },
      access: on('Canvas', 'canvas_id', 'EDIT'),
      mostMegabytes: 6, // as much as a document takes
    },
    async ({ canvas_id, base_version, content_json: content }, c) => {
      let ok = false
      const canvas = await c.asSystem.update('Canvas', canvas_id, ({ type, version }) => {
        if (isMindMap(content) !== (type === 'MINDMAP'))
          throw wrongInput('This is the content of another sort of board.')
        ok = version === base_version
        return ok ? { content_json: content, version: version + 1 } : {}
      })
      return { ok, canvas }
    },
  )
})
