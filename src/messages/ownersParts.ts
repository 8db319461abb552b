export * from './allOwnersParts';
