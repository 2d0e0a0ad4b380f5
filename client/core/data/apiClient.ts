import { entities } from '#client/core/data/entities.ts'
import { invoke } from '#client/core/data/serverFunctions.ts'

/** All that a feature's data.ts can ask of the server. Screens read through useRecord and useRecords. */
export const apiClient = { entities, functions: { invoke } }
