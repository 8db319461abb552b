import {createContext} from 'react';
import type {Places} from './places';

/** Absent on the phone, whose screens stay as they are while others are in front. */
export const PlacesContext = createContext<Places | null>(null);
