import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/documents/boards/functions.ts'

export const { createCanvas, updateCanvasContent } = callable(functions)

export const renameBoard = (id: string, title: string) => entities.Canvas.update(id, { title })
export const deleteBoard = (id: string) => entities.Canvas.delete(id)
