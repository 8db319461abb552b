import {refuse} from './refusal.ts';

/** Checks a value and gives it back in its type; `name` is for the refusal's text. */
export type Field<T> = (value: unknown, name: string) => T;

const wrong = (name: string): never => refuse(400, `请求参数有误：${name}`);

export const text: Field<string> = (value, name) => (typeof value === 'string' ? value : wrong(name));

export const filledText: Field<string> = (value, name) => text(value, name).trim() || wrong(name);

export const number: Field<number> = (value, name) =>
  typeof value === 'number' && Number.isFinite(value) ? value : wrong(name);

export const flag: Field<boolean> = (value, name) => (typeof value === 'boolean' ? value : wrong(name));

export const anything: Field<unknown> = value => value;

export const record: Field<Record<string, unknown>> = (value, name) =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : wrong(name);

export function oneOf<const T>(...values: T[]): Field<T> {
  return (value, name) => (values.includes(value as T) ? (value as T) : wrong(name));
}

export function list<T>(entry: Field<T>): Field<T[]> {
  return (value, name) =>
    Array.isArray(value) ? value.map((one, at) => entry(one, `${name}[${at}]`)) : wrong(name);
}

export function optional<T>(field: Field<T>): Field<T | undefined> {
  return (value, name) => (value === undefined || value === null ? undefined : field(value, name));
}

export function nullable<T>(field: Field<T>): Field<T | null> {
  return (value, name) => (value === null ? null : field(value, name));
}

type Shape = Record<string, Field<unknown>>;
type Shaped<S extends Shape> = {[Name in keyof S]: ReturnType<S[Name]>};

/** An object with these members; others are left out. */
export function object<S extends Shape>(shape: S): Field<Shaped<S>> {
  return (value, name) => {
    const members = record(value, name);
    const read = Object.entries(shape).map(([key, field]) => [key, field(members[key], key)]);
    return Object.fromEntries(read) as Shaped<S>;
  };
}
