import type { AxiosRequestConfig, Method } from 'axios'
import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { request } from '#client/core/http/httpClient.ts'

/** What a service answers. The features that show it know more of it. */
export type Answer = Record<string, unknown>

export type CallOptions = Pick<AxiosRequestConfig, 'signal' | 'timeout'>

/** An address of the server. Whatever an id contains, it stays one part of it. */
export const at = (texts: TemplateStringsArray, ...parts: string[]) =>
  String.raw({ raw: texts }, ...parts.map(encodeURIComponent))

export const read = <Result = Answer>(url: string, params?: object, options?: CallOptions) =>
  request<Result>('GET', url, undefined, undefined, { ...options, params })

/** What is there of a list that the server may leave out. */
export const listIn = <Item = Answer>(value: unknown) => (Array.isArray(value) ? (value as Item[]) : [])

export const readList = async <Item = Answer>(url: string, params?: object, options?: CallOptions) =>
  listIn<Item>(await read<unknown>(url, params, options))

export const send = <Result = Answer>(method: Method, url: string, data?: object, options?: CallOptions) =>
  request<Result>(method, url, method === 'DELETE' ? data : { ...data }, undefined, options)

/** Sends what other answers depend on: they are asked for again. */
export async function change<Result = Answer>(method: Method, url: string, data?: object, options?: CallOptions) {
  const answer = await send<Result>(method, url, data, options)
  invalidateAllReads()
  return answer
}
