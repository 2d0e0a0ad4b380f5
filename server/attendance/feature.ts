import { z } from 'zod'
import * as functions from '#common/attendance/functions.ts'
import { feature } from '#server/core/feature.ts'
import { email } from '#server/core/inputs.ts'

const instant = z.iso.datetime()

export default feature(functions, f => {
  f.record('EmployeeShift', {
    fields: {
      employee_email: email,
      starts_at: instant,
      ends_at: instant,
      role: z.string().trim().max(100).optional(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    write: 'SYSTEM',
    index: ['employee_email'],
    skipsTrash: true,
  })
})
