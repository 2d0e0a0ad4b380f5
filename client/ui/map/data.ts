/*
 * Makes the shared map functions callable from the client's components.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/maps/functions.ts'

export const { getMapTiles, resolveMapLocation } = callable(functions)
