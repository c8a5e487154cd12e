/** Reads a JSON value. Throws a TypeError if the value has the wrong type. */
export type Reader<T> = (json: unknown, key: string) => T

/** A server id; `bigint` beyond 2^53. Ids can be compared with `===`, since the same id always has the same type. */
export type Id = number | bigint

const kind =
  <T>(name: string, is: (json: unknown) => boolean): Reader<T | null> =>
  (json, key) => {
    if (json === null || json === undefined) return null
    if (!is(json)) throw new TypeError(`"${key}" is no ${name}`)
    return json as T
  }

export const text = kind<string>('text', (json) => typeof json === 'string')
export const number = kind<number>('number', (json) => typeof json === 'number')
export const integer = kind<number>('whole number', Number.isInteger)
export const id = kind<Id>('id', (json) => Number.isInteger(json) || typeof json === 'bigint')
export const truth = kind<boolean>('truth value', (json) => typeof json === 'boolean')
export const map = kind<Record<string, unknown>>(
  'object',
  (json) => typeof json === 'object' && !Array.isArray(json),
)
export const any: Reader<unknown> = (json) => json ?? null

/** Reads any value as a text; objects and lists as JSON. */
export const textForm: Reader<string | null> = (json) =>
  json === null || json === undefined ? null : typeof json === 'object' ? JSON.stringify(json) : String(json)

/** Uses `initial` for an absent value: `sort: or(integer, 0)`. */
export const or =
  <T>(read: Reader<T | null>, initial: T): Reader<T> =>
  (json, key) =>
    read(json, key) ?? initial

export const list =
  <T>(read: Reader<T | null>): Reader<T[] | null> =>
  (json, key) => {
    if (json === null || json === undefined) return null
    if (!Array.isArray(json)) throw new TypeError(`"${key}" is no list`)
    return json.map((item, i) => {
      const value = read(item, `${key}[${i}]`)
      if (value === null) throw new TypeError(`"${key}[${i}]" is missing`)
      return value
    })
  }

/** Reads a nested record. */
export const of =
  <T>(type: (new (...values: never[]) => T) & { fromJson(json: unknown): unknown }): Reader<T | null> =>
  (json) =>
    json === null || json === undefined ? null : (type.fromJson(json) as T)

type Fields = Record<string, Reader<unknown>>
type Values<F extends Fields> = { -readonly [K in keyof F]: ReturnType<F[K]> }

interface Plain<F extends Fields> {
  toJson(): Record<keyof F & string, unknown>
  /** Updates the fields that are present in `json`, or none at all if a value has the wrong type. */
  updateFromJson(json: unknown): void
}
interface RecordClass<F extends Fields> {
  new (values?: Partial<Values<F>>): Values<F> & Plain<F>
  fromJson<C extends new (...values: never[]) => unknown>(this: C, json: unknown): InstanceType<C>
}

type Json = Record<string, unknown>

function object(json: unknown, name: string): Json {
  if (json === null || typeof json !== 'object' || Array.isArray(json))
    throw new TypeError(`${name} is no object`)
  return json as Json
}

/**
 * Creates a class whose fields are the keys of a JSON object; `toJson()` writes them in the same order:
 * `class NoticeBean extends record({ id, title: text, sort: or(integer, 0) }) {}`
 */
export function record<F extends Fields>(fields: F): RecordClass<F> {
  const keys = Object.keys(fields)
  class Plain {
    constructor(values: Json = {}) {
      const self = this as unknown as Json
      for (const key of keys) self[key] = key in values ? values[key] : fields[key]!(null, key)
    }

    static fromJson(this: new (values: Json) => unknown, json: unknown) {
      const given = object(json, this.name)
      const values: Json = {}
      for (const key of keys) values[key] = fields[key]!(given[key], key)
      return new this(values)
    }

    updateFromJson(json: unknown) {
      const given = object(json, this.constructor.name)
      const values: Json = {}
      for (const key of keys)
        if (given[key] !== null && given[key] !== undefined) values[key] = fields[key]!(given[key], key)
      Object.assign(this, values)
    }

    toJson() {
      return Object.fromEntries(keys.map((key) => [key, (this as unknown as Json)[key]]))
    }

    toJSON() {
      return this.toJson()
    }
  }
  return Plain as unknown as RecordClass<F>
}
