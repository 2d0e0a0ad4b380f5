import { callable } from '#client/core/data/serverFunctions.ts'
import {
  designProcess as design,
  listProcesses as list,
  publishProcess as publish,
} from '#common/automations/process/functions.ts'

export const { designProcess, listProcesses, publishProcess } = callable({
  designProcess: design,
  listProcesses: list,
  publishProcess: publish,
})
