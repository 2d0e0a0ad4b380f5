import type { ApiOperation } from '#common/crm/api/functions.ts'

/** What developers get of one operation. It holds no key, and nothing of any customer. */
export const operationReference = ({ id, method, path, scope, requestBody, mode, family }: ApiOperation) => ({
  version: 1,
  operation: id,
  method,
  path,
  scope,
  requiredScopes: [scope],
  requestBody,
  responseFormat: 'JSON',
  reviewRequired: mode !== 'READ',
  originalReceiptFamily: family,
  originalRequestRecovery: family
    ? {
        check: `${path}/requests/check`,
        cancel: `${path}/requests/cancel`,
        body: { originalRequestKey: 'YOUR_ORIGINAL_REQUEST_KEY' },
      }
    : null,
  credentialHandling: 'Original scoped workspace key; never include credentials in this document',
  externalWorkflowQualified: false,
})
