import {useCallback, useEffect, useRef, useState} from 'react';
