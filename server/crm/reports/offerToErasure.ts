import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// Nobody knows who stands in a file without reading all of them.
offerErasure({ kind: 'CrmReportContent', find: () => ({}) })
offerErasure({
  kind: 'CrmReportFile',
  find: () => ({ status: ['SUCCESS', 'RUNNING'] }),
  // What is just being written begins anew.
  empty: ({ status }) => ({ status: status === 'RUNNING' ? ('PENDING' as const) : ('EXPIRED' as const) }),
})
